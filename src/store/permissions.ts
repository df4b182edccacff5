import { reactive } from 'vue'
import { askPermission, type Grant, type PermissionName } from '@/runtime/device/permissions'
import { openAppSettings, platform } from '@/runtime/device/phone'
import { confirm } from '@/runtime/feedback'
import { present } from '@/runtime/overlay'
import PermissionNote from './PermissionNote.vue'

const cameraText = {
  title: '相机权限/存储权限使用说明',
  content: [
    '为给您提供更便捷的服务，平台需获取以下权限：',
    '相机权限：用于商品图片识别、条码识别、车牌识别、车架号识别，帮助您快速准确地录入信息。',
    '存储权限：用于访问设备上的照片、媒体内容和文件，以便您从相册选择图片进行图片识别和商品图片上传操作。',
    '这些权限的获取将提升您的使用体验，感谢您的支持！',
  ].join('\n'),
}

/** Why the app asks for each permission. */
export const mapping: Record<PermissionName, { title: string; content: string; methods: string }> = {
  WRITE_EXTERNAL_STORAGE: { ...cameraText, methods: 'SET_WRITE_EXTERNAL_STORAGE' },
  CAMERA: { ...cameraText, methods: 'SET_CAMERA' },
  READ_EXTERNAL_STORAGE: {
    title: '存储空间/照片权限说明',
    content:
      '当您使用商品管理录入图片、头像录入图片、扫描商品条码、客服沟通插入图片时，为了您进行实时拍摄，平台需要获取您的存储空间/照片权限',
    methods: 'SET_READ_EXTERNAL_STORAGE',
  },
  CALL_PHONE: {
    title: '拨打/管理电话权限说明',
    content: '便于您使用该功能联系门店或者门店与您联系等场景',
    methods: 'SET_CALL_PHONE',
  },
  BLUETOOTH_CONNECT: {
    title: '打印/蓝牙连接权限说明',
    content: '便于门店连接蓝牙打印机打印单据等场景',
    methods: 'SET_BLUETOOTH_CONNECT',
  },
}

async function offerSettings() {
  const message = '操作权限已被拒绝，请手动前往设置'
  if (await confirm({ title: '提示', message, confirmText: '立即设置' })) openAppSettings()
}

/** True once the explanation need not be shown again: granted, or refused for good. */
export const explained: Record<PermissionName, boolean> = reactive({
  WRITE_EXTERNAL_STORAGE: false,
  READ_EXTERNAL_STORAGE: false,
  CAMERA: false,
  CALL_PHONE: false,
  BLUETOOTH_CONNECT: false,
})

/** Shows the explanation above the page, while the system asks its own question. */
export function nativeObjView(name: PermissionName) {
  let close = () => {}
  return {
    show: () => {
      close = present(PermissionNote, mapping[name]).close
    },
    close: () => close(),
  }
}

/** Asks the phone's system for a permission, and explains why the app needs it. */
export async function requestPermissions(name: PermissionName): Promise<Grant> {
  const note = nativeObjView(name)
  // The system answers at once if it doesn't ask the user: then nothing is explained. An iPhone explains in its
  // question.
  const timer = explained[name] || platform === 'ios' ? undefined : setTimeout(note.show, 100)
  const grant = await askPermission(name).catch(() => -1 as const)
  clearTimeout(timer)
  note.close()
  explained[name] = grant !== 0
  if (grant === -1) offerSettings()
  return grant
}
