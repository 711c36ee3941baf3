/** An address of the web, told from everything else that the service or the agent may have put in its place. */
export function webAddress(value: unknown): string | undefined {
  const url = typeof value === 'string' ? URL.parse(value) : null;
  return url && /^https?:$/.test(url.protocol) ? url.href : undefined;
}

/** The same picture, made smaller by the storage. What the address asks for already stays as it is: it may be signed. */
export function smallerPicture(address: string, width: number): string {
  return `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/resize,w_${width}/format,webp`;
}
