/** A mobile number of the mainland. */
export const isValidPhoneNumber = (phone: string): boolean => /^1[3-9]\d{9}$/.test(phone);
export const isValidSmsCode = (code: string): boolean => /^\d{6}$/.test(code);

/** Chinese input methods also write digits as wide as their other signs. */
const digitsOf = (text: string) => text.normalize('NFKC').replaceAll(/\D/g, '');

/** The number as the service knows it, however it was typed or pasted. */
export const readPhoneNumber = (text: string): string => digitsOf(text.replace(/^\s*(?:\+|00)86/, '')).slice(0, 11);
export const readSmsCode = (text: string): string => digitsOf(text).slice(0, 6);

/** What the service says of an account that has broken the rules, and of one that has no phone number. */
export const ACCOUNT_RESTRICTED = 1200036;
export const PHONE_NEEDED = 1200044;
