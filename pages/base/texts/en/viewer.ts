export const viewer = {
  file_empty: 'This file is empty.',
  file_not_text: 'This file is not a text. Open it with another application.',
  file_too_large: 'This file is too large to be shown here. Open it with another application.',
  file_unreadable: 'This file cannot be shown. It may be damaged, or not be what its name says.',
  file_no_viewer: 'Files of this kind open in another application.',
  file_slides_elsewhere: 'PPT files open in the system’s own application.',
  file_old_word_elsewhere: 'DOC files open in the system’s own application.',
  file_not_opened: 'The file could not be opened',
  file_open: 'Open file',
  file_show_in_folder: 'Show in folder',
} as const;
