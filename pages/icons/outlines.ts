/** Path data that several icons share, on the grid of `Icon`. */

export const ARROW_LEFT = 'M12 19l-7-7 7-7M19 12H5';
export const BUBBLE =
  'M2.992 16.342a2 2 0 0 1 .094 1.167l-1.065 3.29a1 1 0 0 0 1.236 1.168l3.413-.998a2 2 0 0 1 1.099.092 10 10 0 1 0-4.777-4.719';
export const CHECK = 'M20 6 9 17l-5-5';
export const CHEVRON_DOWN = 'M5.3 8.7 12 15.3l6.7-6.6';
export const CHEVRON_UP = 'M5.3 15.3 12 8.7l6.7 6.6';
export const CHEVRON_RIGHT = 'M8.7 5.3l6.6 6.7-6.6 6.7';
export const CROSS = 'M18 6 6 18M6 6l12 12';
export const DOTS =
  'M3 12a1.75 1.75 0 1 0 3.5 0 1.75 1.75 0 1 0-3.5 0M10.25 12a1.75 1.75 0 1 0 3.5 0 1.75 1.75 0 1 0-3.5 0M17.5 12a1.75 1.75 0 1 0 3.5 0 1.75 1.75 0 1 0-3.5 0';
export const DOWNLOAD = 'M12 17V3M6 11l6 6 6-6M19 21H5';
export const DOWNLOAD_RING = 'M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M12 8v8M8 12l4 4 4-4';
export const EYE =
  'M2.062 12.348a1 1 0 0 1 0-.696 10.75 10.75 0 0 1 19.876 0 1 1 0 0 1 0 .696 10.75 10.75 0 0 1-19.876 0M9 12a3 3 0 1 0 6 0 3 3 0 1 0-6 0';
export const FOLDER =
  'M20 20a2 2 0 0 0 2-2V8a2 2 0 0 0-2-2h-7.9a2 2 0 0 1-1.69-.9L9.6 3.9A2 2 0 0 0 7.93 3H4a2 2 0 0 0-2 2v13a2 2 0 0 0 2 2Z';
export const GLOBE = 'M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M12 2a14.5 14.5 0 0 0 0 20 14.5 14.5 0 0 0 0-20M2 12h20';
export const MAGNIFIER = 'M21 21l-4.34-4.34M3 11a8 8 0 1 0 16 0 8 8 0 1 0-16 0';
/** A sheet with its upper right corner cut off. */
export const SHEET = 'M6 22a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2h8.5L20 7.5V20a2 2 0 0 1-2 2z';
export const PAGE = `${SHEET}M8 12h8M8 17h8`;
/** A sheet with its upper right corner folded over. */
export const FOLDED_SHEET = `${SHEET}M14 2v5a1 1 0 0 0 1 1h5`;
export const PENCIL =
  'M21.174 6.812a1 1 0 0 0-3.986-3.987L3.842 16.174a2 2 0 0 0-.5.83l-1.321 4.352a.5.5 0 0 0 .623.622l4.353-1.32a2 2 0 0 0 .83-.497zM15 5l4 4';
export const PLUG = 'M14 7v10a1 1 0 0 1-1 1h-1a6 6 0 0 1 0-12h1a1 1 0 0 1 1 1zM14 9.5h7M14 14.5h7M6 12H2';
export const RING = 'M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0';
export const TWO_SQUARES =
  'M4 8h10a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V10a2 2 0 0 1 2-2zM8 4a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2';
