/** Where a file of the application really lies: programs and threads cannot be started from inside its archive. */
export const unpackedPath = (path: string) => path.replace(/([\\/]app\.asar)(?=[\\/])/, '$1.unpacked');
