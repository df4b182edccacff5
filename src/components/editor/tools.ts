import * as icon from '@lucide/vue'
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
  format('粗体', icon.Bold, 'bold'),
  format('斜体', icon.Italic, 'italic'),
  format('下划线', icon.Underline, 'underline'),
  format('删除线', icon.Strikethrough, 'strike'),
  format('左对齐', icon.TextAlignStart, 'align', 'left'),
  format('居中', icon.TextAlignCenter, 'align', 'center'),
  format('右对齐', icon.TextAlignEnd, 'align', 'right'),
  format('两端对齐', icon.TextAlignJustify, 'align', 'justify'),
  format('行高', icon.UnfoldVertical, 'lineHeight', '2'),
  format('字间距', icon.MoveHorizontal, 'letterSpacing', '2em'),
  format('段前距', icon.ArrowUpToLine, 'marginTop', '20px'),
  format('段后距', icon.ArrowDownToLine, 'marginBottom', '20px'),
  action('清除格式', icon.RemoveFormatting, 'clean'),
  format('字体', icon.Type, 'fontFamily', 'Pacifico'),
  format('字号', icon.ALargeSmall, 'fontSize', '24px'),
  format('文字颜色', icon.Palette, 'color', '#0000ff'),
  format('背景颜色', icon.Highlighter, 'background', '#00ff00'),
  action('插入日期', icon.CalendarDays, 'date'),
  format('待办列表', icon.ListChecks, 'list', 'unchecked'),
  format('有序列表', icon.ListOrdered, 'list', 'ordered'),
  format('无序列表', icon.List, 'list', 'bullet'),
  action('撤销', icon.Undo2, 'undo'),
  action('重做', icon.Redo2, 'redo'),
  format('减少缩进', icon.IndentDecrease, 'indent', '-1'),
  format('增加缩进', icon.IndentIncrease, 'indent', '+1'),
  action('分割线', icon.Minus, 'divider'),
  action('插入图片', icon.Image, 'picture'),
  format('标题', icon.Heading1, 'header', 1),
  format('下标', icon.Subscript, 'script', 'sub'),
  format('上标', icon.Superscript, 'script', 'super'),
  action('清空', icon.Trash2, 'clear'),
  format('从右到左', icon.PilcrowLeft, 'direction', 'rtl'),
]
