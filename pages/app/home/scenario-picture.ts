import { smallerPicture } from '#pages/base/addresses/web-address.ts';

/** The one size in which pictures of scenarios are fetched. */
export const scenarioPicture = (address: string): string => smallerPicture(address, 500);
