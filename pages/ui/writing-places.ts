/** What people write in. The code editor has no field of its own, and says by its role what it is. */
export const WRITING_PLACES = 'input, textarea, [contenteditable="true"], [role="textbox"]';
