import * as icon from '@lucide/vue'
import type { Component } from 'vue'

/** The icons of upkeep categories. */
const pictures: [Component, string][] = [
  [icon.Droplets, '机油 变速箱油 刹车油 制动液 放油螺栓'],
  [icon.Funnel, '机油滤清器 品牌滤清器'],
  [icon.Wind, '空气滤清器 鼓风机'],
  [icon.Snowflake, '空调滤清器 空调压缩机 蒸发机 冷凝器'],
  [icon.Fuel, '燃油滤清器 燃油泵'],
  [icon.Waves, '雨刷 前雨刮 后雨刮 前雨刮片 后雨刮片'],
  [icon.BatteryCharging, '蓄电池 启发电机'],
  [icon.RotateCcw, '保养灯复位'],
  [icon.LifeBuoy, '轮胎复位'],
  [icon.Zap, '火花塞 点火线圈'],
  [icon.Cog, '差速器 分动箱差速器 减速器 离合器 半轴'],
  [icon.PlugZap, '保险丝'],
  [icon.KeyRound, '汽车钥匙'],
  [icon.Lightbulb, '车灯'],
  [icon.TriangleAlert, '应急操作'],
  [icon.Spline, '正时皮带 附件皮带'],
  [icon.Thermometer, '散热器 暖风水箱'],
  [icon.Fan, '水泵'],
  [icon.CircleGauge, '氧传感器 三元催化'],
  [icon.Disc3, '前制动片 后制动片/蹄 前制动盘 后制动盘/鼓 底盘套件组 轮毂轴承 驻车制动蹄片'],
  [icon.Cable, '刹车片感应线'],
  [
    icon.ArrowUpDown,
    '前减震器 后减震器 前减总成 后减总成 减震器附件修理包 前减震器缓冲块 后减震器缓冲块 减震器防尘套 前减震器顶胶 后减震器顶胶 前减震器平面轴承 后减震器平面轴承',
  ],
  [icon.CarFront, '前悬架 后悬架'],
  [
    icon.Link2,
    '前控制臂 后控制臂 前控制臂球头 后控制臂球头 转向横拉杆内球头 转向横拉杆 稳定连接杆 平衡杆衬套 转向控制臂',
  ],
]
const byName = new Map(pictures.flatMap(([picture, names]) => names.split(' ').map((name) => [name, picture] as const)))
export const pictureFor = (category: string) => byName.get(category) ?? icon.Settings
