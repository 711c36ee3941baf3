import type { screenshot as english } from '../en/screenshot.ts';

export const screenshot = {
  agnifier_position_label: '坐标',
  screenshot_failed: '截图失败',
  screenshot_failed_open_permission: '没有录屏权限。请前往“系统偏好设置 > 安全性与隐私 > 隐私 > 屏幕录制”授予权限',
  operation_arrow_title: '箭头',
  operation_brush_title: '画笔',
  operation_cancel_title: '取消',
  operation_ellipse_title: '椭圆',
  operation_mosaic_title: '马赛克',
  operation_ok_title: '确定',
  operation_rectangle_title: '矩形',
  operation_redo_title: '重做',
  operation_save_title: '保存',
  operation_text_title: '文本',
  operation_undo_title: '撤销',
} satisfies Record<keyof typeof english, string>;
