export const WebsiteEnv = {
  Prod: 'production',
  Preview: 'preview',
} as const;
export type WebsiteEnv = (typeof WebsiteEnv)[keyof typeof WebsiteEnv];

/** Entri is a custom domain, OrbiskSpace a sub-domain of the service. */
export const DomainProvider = {
  Default: 0,
  Entri: 1,
  OrbiskSpace: 2,
} as const;
export type DomainProvider = (typeof DomainProvider)[keyof typeof DomainProvider];

export const DomainConnectStatus = {
  Default: 0,
  Connecting: 1,
  Connected: 2,
} as const;
export type DomainConnectStatus = (typeof DomainConnectStatus)[keyof typeof DomainConnectStatus];

export const WebsiteType = { PPT: 1, Website: 2 } as const;
export type WebsiteType = (typeof WebsiteType)[keyof typeof WebsiteType];
