import type { Lang } from 'electron-screenshots';

const en: Lang = {
  magnifier_position_label: 'Position',
  operation_ok_title: 'OK',
  operation_cancel_title: 'Cancel',
  operation_save_title: 'Save',
  operation_redo_title: 'Redo',
  operation_undo_title: 'Undo',
  operation_mosaic_title: 'Mosaic',
  operation_text_title: 'Text',
  operation_brush_title: 'Brush',
  operation_arrow_title: 'Arrow',
  operation_ellipse_title: 'Ellipse',
  operation_rectangle_title: 'Rectangle',
};

const zh: Lang = {
  magnifier_position_label: '坐标',
  operation_ok_title: '确定',
  operation_cancel_title: '取消',
  operation_save_title: '保存',
  operation_redo_title: '重做',
  operation_undo_title: '撤销',
  operation_mosaic_title: '马赛克',
  operation_text_title: '文本',
  operation_brush_title: '画笔',
  operation_arrow_title: '箭头',
  operation_ellipse_title: '椭圆',
  operation_rectangle_title: '矩形',
};

/** The labels of the capture window. */
export const getScreenshotLang = (locale: string): Lang => (locale === 'en' ? en : zh);
