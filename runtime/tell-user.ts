/** Says what a desktop would have shown. The mark tells such lines from those of the application. */
export const tellUser = (line: string) => console.log(`» ${line}`);
