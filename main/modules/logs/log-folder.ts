import { dirname } from 'node:path';
import { isDev } from '#main/config/env.ts';
import { getLogFilePath } from '#main/utils/logger.ts';

/** Dev builds write no log. */
export const getLogFolder = () => (isDev ? undefined : dirname(getLogFilePath()));
