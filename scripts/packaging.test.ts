import { validateConfiguration } from 'app-builder-lib/out/util/config/config.js';
import { DebugLogger } from 'builder-util';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllEnvs());

const builds: [buildEnv: string, locale: string, name: string, id: string, scheme: string][] = [
  ['prod', 'en', 'Orbisk Agent', 'com.orbisk.agent', 'orbisk'],
  ['staging', 'zh', 'Orbisk Staging', 'com.orbisk.agent.cn.staging', 'orbisk-cn-staging'],
];
for (const [buildEnv, locale, name, id, scheme] of builds) {
  test(`the installer of ${buildEnv} ${locale} is ${name}`, async () => {
    vi.stubEnv('APP_BUILD_ENV', buildEnv);
    vi.stubEnv('APP_LOCALE', locale);
    vi.resetModules();
    const { default: config } = await import('../electron-builder.config.ts');
    await validateConfiguration(config, new DebugLogger(false));
    expect([config.productName, config.appId, config.protocols]).toEqual([name, id, [{ name, schemes: [scheme] }]]);
  });
}
