import { isStaging, isTest, isZh } from '#main/config/env.ts';

/** The link scheme of this build: builds of different locales and environments receive only their own links. */
export function getProtocolName(): string {
  const environment = isTest ? '-test' : isStaging ? '-staging' : '';
  return (isZh ? 'orbisk-cn' : 'orbisk') + environment;
}
