/** Says what a desktop would have shown. The mark tells whoever reads the output which lines are not the application's. */
export const tellUser = (line: string) => console.log(`[runtime] ${line}`);
