import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const ENV_TYPES: Record<string, string> = {
  dev: 'development',
  development: 'development',
  test: 'test',
  staging: 'staging',
  prod: 'production',
  production: 'production',
};

const isDevelopmentRun = () => process.env.APP_RUN_MODE === 'development';

/** Packaging copies the file of the chosen environment to ".env.local"; a development run picks one by its variables. */
export function getEnvFilePath(rootFolder: string): string {
  if (!isDevelopmentRun()) return join(rootFolder, '.env.local');
  const type = ENV_TYPES[process.env.APP_BUILD_ENV ?? 'dev'] ?? 'development';
  return join(rootFolder, `.env.${process.env.APP_LOCALE || 'en'}.${type}`);
}

export function parseEnvFile(content: string): Map<string, string> {
  const pairs = new Map<string, string>();
  for (const line of content.split('\n').map((text) => text.trim())) {
    const equals = line.indexOf('=');
    if (line.startsWith('#') || equals < 1) continue;
    const value = line.slice(equals + 1).trim();
    const isQuoted = /^["']/.test(value) && value.endsWith(value.charAt(0));
    pairs.set(line.slice(0, equals).trim(), isQuoted ? value.slice(1, -1) : value);
  }
  return pairs;
}

function setDefaultZhProdEnv() {
  process.env.APP_BUILD_ENV ??= 'prod';
  process.env.APP_LOCALE ??= 'zh';
  console.log('[Shell] Using default zh production environment');
}

/**
 * Completes the process environment from the build's file; page processes inherit it.
 * Prints to the console, because the log needs the names that follow from this.
 */
export function loadEnv(rootFolder: string) {
  const path = getEnvFilePath(rootFolder);
  if (!existsSync(path)) {
    console.warn(`[Shell] Env file not found: ${path}`);
    if (!isDevelopmentRun()) setDefaultZhProdEnv();
    return;
  }
  try {
    for (const [key, value] of parseEnvFile(readFileSync(path, 'utf8'))) process.env[key] ??= value;
    console.log(`[Shell] Loaded env: ${path}`);
    console.log(`[Shell] BUILD_ENV=${process.env.APP_BUILD_ENV}, LOCALE=${process.env.APP_LOCALE}`);
  } catch (error) {
    console.error(`[Shell] Failed to load env file: ${path}`, error);
    if (!isDevelopmentRun()) setDefaultZhProdEnv();
  }
}
