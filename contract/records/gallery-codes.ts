/** A card of the first kind offers a copy and counts copies, one of the second counts views. */
export const GalleryCardType = { Remix: 1, Gallery: 2 } as const;
export type GalleryCardType = (typeof GalleryCardType)[keyof typeof GalleryCardType];

export const GalleryUseCase = {
  All: 'All',
  Marketing: 'Marketing',
  Develop: 'Develop',
  Analysis: 'Analysis',
  Education: 'Education',
  Life: 'Life',
  Creation: 'Creation',
  Other: 'Other',
} as const;
export type GalleryUseCase = (typeof GalleryUseCase)[keyof typeof GalleryUseCase];

export const GalleryCategory = {
  All: 'All',
  WebApps: 'WebApps',
  Websites: 'Websites',
  Dashboards: 'Dashboards',
  OnlineStore: 'OnlineStore',
  Games: 'Games',
  PPT: 'PPT',
} as const;
export type GalleryCategory = (typeof GalleryCategory)[keyof typeof GalleryCategory];
