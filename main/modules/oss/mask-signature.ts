/** An address without its query, which for a presigned one is the right to use it. */
export const withoutQuery = (address: string) => address.split('?', 1)[0] ?? '';

/** Takes out of a storage's answer what the presigned address was signed with; storages repeat it in their errors. */
export function maskSignature(text: string, presignedAddress: string): string {
  const query = new URLSearchParams(presignedAddress.slice(withoutQuery(presignedAddress).length + 1));
  const values = [...query.values()].filter((value) => value.length >= 8);
  const forms = values.flatMap((value) => [value, encodeURIComponent(value), value.replaceAll('&', '&amp;')]);
  return forms.reduce((masked, form) => masked.replaceAll(form, '***'), text);
}
