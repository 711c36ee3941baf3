import type { viewer as english } from '../en/viewer.ts';

export const viewer = {
  file_empty: '文件为空。',
  file_not_text: '此文件不是文本，请使用其他应用打开。',
  file_too_large: '文件过大，无法在此显示，请使用其他应用打开。',
  file_unreadable: '无法显示此文件。文件可能已损坏，或类型与名称不符。',
  file_no_viewer: '此类文件需要使用其他应用打开',
  file_slides_elsewhere: 'PPT 文件需要使用系统应用打开预览',
  file_old_word_elsewhere: 'DOC 文件需要使用系统应用打开预览',
  file_not_opened: '无法打开文件',
  file_open: '打开文件',
  file_show_in_folder: '在文件夹中显示',
} satisfies Record<keyof typeof english, string>;
