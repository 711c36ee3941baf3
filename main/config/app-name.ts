import { isDev, isStaging, isTest, isZh } from './env.ts';

/** Distinct names and ids let builds of different locales and environments run side by side. */
export function getAppNameAndId(): { appName: string; appId: string } {
  const environment = isDev ? 'Dev' : isTest ? 'Test' : isStaging ? 'Staging' : '';
  return {
    appName: (isZh ? 'Orbisk' : 'Orbisk Agent') + (environment && ` ${environment}`),
    appId: (isZh ? 'com.orbisk.agent.cn' : 'com.orbisk.agent') + (environment && `.${environment.toLowerCase()}`),
  };
}
