export interface AppIdentity {
  readonly appName: string;
  readonly appId: string;
  /** Names the folders that belong to this build alone: in the user's home, of its installer, of its updates. */
  readonly packageName: string;
  /** Scheme of the links that open this build. */
  readonly linkScheme: string;
}

/** Distinct names, ids and link schemes let builds of different locales and environments run side by side. */
export function appIdentity(buildEnv: string | undefined, locale: string): AppIdentity {
  const environment = { dev: 'Dev', development: 'Dev', test: 'Test', staging: 'Staging' }[buildEnv ?? ''];
  const isChinaEdition = locale === 'zh';
  const suffix = environment ? `-${environment.toLowerCase()}` : '';
  const linkSuffix = environment === 'Dev' ? '' : suffix;
  return {
    appName: (isChinaEdition ? 'Orbisk' : 'Orbisk Agent') + (environment ? ` ${environment}` : ''),
    appId:
      (isChinaEdition ? 'com.orbisk.agent.cn' : 'com.orbisk.agent') +
      (environment ? `.${environment.toLowerCase()}` : ''),
    packageName: (isChinaEdition ? 'orbisk-agent-cn' : 'orbisk-agent') + suffix,
    linkScheme: (isChinaEdition ? 'orbisk-cn' : 'orbisk') + linkSuffix,
  };
}
