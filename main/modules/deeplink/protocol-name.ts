import { appIdentity } from '#contract/app-identity.ts';
import { buildEnv, LOCALE } from '#main/config/env.ts';

/** The link scheme of this build, which receives only its own links. */
export const getProtocolName = () => appIdentity(buildEnv, LOCALE).linkScheme;
