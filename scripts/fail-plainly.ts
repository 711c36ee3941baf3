/** The door of every start: what is missing or wrong is one sentence. Only a fault in our own code shows its stack. */
export function failPlainly(error: unknown): never {
  const isOurFault = error instanceof TypeError || error instanceof ReferenceError;
  console.error(error instanceof Error && !isOurFault ? error.message : error);
  process.exit(1);
}
