import {
  ALargeSmall,
  ArrowDownToLine,
  ArrowUpToLine,
  Bold,
  CalendarDays,
  Heading1,
  Highlighter,
  Image,
  IndentDecrease,
  IndentIncrease,
  Italic,
  List,
  ListChecks,
  ListOrdered,
  Minus,
  MoveHorizontal,
  Palette,
  PilcrowLeft,
  Redo2,
  RemoveFormatting,
  Strikethrough,
  Subscript,
  Superscript,
  TextAlignCenter,
  TextAlignEnd,
  TextAlignJustify,
  TextAlignStart,
  Trash2,
  Type,
  Underline,
  Undo2,
  UnfoldVertical,
} from '@lucide/vue'
import type { Component } from 'vue'

/** The tools of the rich-text editor: a format with its value, or an action. */
export interface Tool {
  name: string
  icon: Component
  format?: string
  value?: string | number | boolean
  action?: 'clean' | 'date' | 'undo' | 'redo' | 'divider' | 'picture' | 'clear'
}

const format = (name: string, icon: Component, format: string, value: Tool['value'] = true): Tool => ({
  name,
  icon,
  format,
  value,
})
const action = (name: string, icon: Component, action: Tool['action']): Tool => ({ name, icon, action })

export const tools: Tool[] = [
  format('粗体', Bold, 'bold'),
  format('斜体', Italic, 'italic'),
  format('下划线', Underline, 'underline'),
  format('删除线', Strikethrough, 'strike'),
  format('左对齐', TextAlignStart, 'align', 'left'),
  format('居中', TextAlignCenter, 'align', 'center'),
  format('右对齐', TextAlignEnd, 'align', 'right'),
  format('两端对齐', TextAlignJustify, 'align', 'justify'),
  format('行高', UnfoldVertical, 'lineHeight', '2'),
  format('字间距', MoveHorizontal, 'letterSpacing', '2em'),
  format('段前距', ArrowUpToLine, 'marginTop', '20px'),
  format('段后距', ArrowDownToLine, 'marginBottom', '20px'),
  action('清除格式', RemoveFormatting, 'clean'),
  format('字体', Type, 'fontFamily', 'Pacifico'),
  format('字号', ALargeSmall, 'fontSize', '24px'),
  format('文字颜色', Palette, 'color', '#0000ff'),
  format('背景颜色', Highlighter, 'background', '#00ff00'),
  action('插入日期', CalendarDays, 'date'),
  format('待办列表', ListChecks, 'list', 'unchecked'),
  format('有序列表', ListOrdered, 'list', 'ordered'),
  format('无序列表', List, 'list', 'bullet'),
  action('撤销', Undo2, 'undo'),
  action('重做', Redo2, 'redo'),
  format('减少缩进', IndentDecrease, 'indent', '-1'),
  format('增加缩进', IndentIncrease, 'indent', '+1'),
  action('分割线', Minus, 'divider'),
  action('插入图片', Image, 'picture'),
  format('标题', Heading1, 'header', 1),
  format('下标', Subscript, 'script', 'sub'),
  format('上标', Superscript, 'script', 'super'),
  action('清空', Trash2, 'clear'),
  format('从右到左', PilcrowLeft, 'direction', 'rtl'),
]
