export interface AppIdentity {
  readonly appName: string;
  readonly appId: string;
  /** Scheme of the links that open this build. */
  readonly linkScheme: string;
}

/** Distinct names, ids and link schemes let builds of different locales and environments run side by side. */
export function appIdentity(buildEnv: string | undefined, locale: string): AppIdentity {
  const environment = { dev: 'Dev', development: 'Dev', test: 'Test', staging: 'Staging' }[buildEnv ?? ''];
  const isChinaEdition = locale === 'zh';
  const linkSuffix = environment && environment !== 'Dev' ? `-${environment.toLowerCase()}` : '';
  return {
    appName: (isChinaEdition ? 'Orbisk' : 'Orbisk Agent') + (environment ? ` ${environment}` : ''),
    appId:
      (isChinaEdition ? 'com.orbisk.agent.cn' : 'com.orbisk.agent') +
      (environment ? `.${environment.toLowerCase()}` : ''),
    linkScheme: (isChinaEdition ? 'orbisk-cn' : 'orbisk') + linkSuffix,
  };
}
