import { appIdentity } from '#contract/app-identity.ts';
import { buildEnv, isDev, isStaging, isTest, isZh, LOCALE } from './env.ts';

const ENV_SUFFIX = isStaging ? '-staging' : isTest ? '-test' : isDev ? '-dev' : '';

/** Name of the settings file; every build variant has its own. */
export const STORE_NAME = (isZh ? 'orbisk-agent-cn-config' : 'orbisk-agent-config') + ENV_SUFFIX;
/** Folder of this variant in the user's home folder. */
export const AGENT_DIR_NAME = `.${appIdentity(buildEnv, LOCALE).packageName}`;
