export const screenshot = {
  agnifier_position_label: 'Position',
  screenshot_failed: 'Screenshot failed',
  screenshot_failed_open_permission:
    'Screen recording permission denied. Please grant permission in System Preferences > Security & Privacy > Privacy > Screen Recording',
  operation_arrow_title: 'Arrow',
  operation_brush_title: 'Brush',
  operation_cancel_title: 'Cancel',
  operation_ellipse_title: 'Ellipse',
  operation_mosaic_title: 'Mosaic',
  operation_ok_title: 'OK',
  operation_rectangle_title: 'Rectangle',
  operation_redo_title: 'Redo',
  operation_save_title: 'Save',
  operation_text_title: 'Text',
  operation_undo_title: 'Undo',
} as const;
