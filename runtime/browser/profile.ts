import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  accessSync,
  constants,
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  readlinkSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { holdName } from '../name-lock.ts';
import { HOST_MANIFEST } from '../server/host-files.ts';
import { Browser } from './browser.ts';
import { findChromium, INSTALL_HOST_PAGE } from './chromium.ts';
import { until } from './until.ts';

/** What a profile remembers of the Chromium that made it. */
export type ProfileFacts = {
  /** Random for each installation of the host page. */
  readonly hostOrigin: string;
  readonly manifest: string;
  readonly version: string;
};
const PATIENCE = 5_000;
const FACTS_FILE = 'runtime.json';
const NOT_IN_TEMPLATE = /^home|Singleton|Cache|Crash|BrowserMetrics|component_crx/;

/** Chromium marks the profile it uses with a link to "machine-process". */
export function isProfileInUse(profile: string) {
  try {
    return existsSync(`/proc/${readlinkSync(path.join(profile, 'SingletonLock')).split('-').at(-1)}`);
  } catch {
    return false; // no such mark
  }
}

/** An earlier Chromium may still be ending, as it does by itself when its application was killed. */
async function waitForPredecessor(profile: string) {
  for (const end = Date.now() + PATIENCE; isProfileInUse(profile) && Date.now() < end; await sleep(20));
}

/** Makes the profile folder out of the template where it is new, or was made for another host page. */
export async function prepareProfile(profile: string, port: number): Promise<ProfileFacts> {
  const template = await findTemplate(port);
  await waitForPredecessor(profile);
  if (!existsSync(profile) || readFacts(profile)?.manifest !== HOST_MANIFEST) {
    const copy = `${profile}.new`;
    for (const folder of [copy, profile]) rmSync(folder, { recursive: true, force: true });
    cpSync(template, copy, { recursive: true });
    renameSync(copy, profile);
  }
  return readFacts(profile)!;
}

/** Known at once, but for the first start on a machine. */
export function readChromiumVersion() {
  const known = readFacts(templateFolder())?.version;
  return known ?? execFileSync(findChromium(), ['--version'], { encoding: 'utf8' }).match(/[\d.]+/)?.[0] ?? '';
}

function readFacts(profile: string): ProfileFacts | undefined {
  const file = path.join(profile, FACTS_FILE);
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : undefined;
}

/** Not `HOME`, which differs from test to test, unless the user has no other. */
function findHome() {
  try {
    const { homedir } = os.userInfo();
    accessSync(homedir, constants.W_OK);
    return homedir;
  } catch {
    return os.homedir();
  }
}

/** Each version of Chromium and of the manifest has its own. */
function templateFolder() {
  const userCache = process.env['XDG_CACHE_HOME'] || path.join(findHome(), '.cache');
  const cache = process.env['RUNTIME_CACHE'] || path.join(userCache, 'chromium-runtime');
  const { mtimeMs, size } = statSync(findChromium()); // every update writes the program anew
  const key = createHash('sha256').update(`${mtimeMs} ${size} ${HOST_MANIFEST}`).digest('hex').slice(0, 16);
  return path.join(cache, key);
}

/**
 * Installing the host page takes seconds, so it is done once. Of several first starts one does it: side by side they
 * would keep each other waiting for a minute.
 */
async function findTemplate(port: number) {
  const template = templateFolder();
  let turn: ReturnType<typeof holdName>;
  while (!existsSync(template) && !(turn = holdName(template))) await sleep(50);
  try {
    if (!existsSync(template)) await makeTemplate(template, port);
  } finally {
    turn?.close();
  }
  return template;
}

async function makeTemplate(template: string, port: number) {
  const cache = path.dirname(template);
  mkdirSync(cache, { recursive: true });
  const scratch = mkdtempSync(path.join(cache, 'building-'));
  try {
    await buildTemplate(scratch, port);
    renameSync(path.join(scratch, 'template'), template);
  } finally {
    rmSync(scratch, { recursive: true, force: true, maxRetries: 5, retryDelay: 100 });
  }
}

async function buildTemplate(scratch: string, port: number) {
  const profile = path.join(scratch, 'profile');
  const options = { profile, port, isHeadless: true };
  const installer = new Browser({ ...options, switches: [INSTALL_HOST_PAGE] });
  let facts: ProfileFacts;
  let endedByItself: boolean;
  try {
    await installer.start();
    const hostOrigin = await readHostOrigin(installer);
    installer.hostOrigin = hostOrigin;
    // The origin is known before the installation is complete; only a window proves it
    await installer.openHostWindow(0, {});
    const { product } = await installer.devtools.send('Browser.getVersion');
    facts = { hostOrigin, manifest: HOST_MANIFEST, version: product.split('/')[1] };
  } finally {
    endedByItself = await installer.close();
  }
  // A killed browser has not written its preferences, and every later start would take a second more
  if (!endedByItself) throw new Error('Chromium did not end by itself, so there is no profile template');
  writeFileSync(path.join(profile, FACTS_FILE), JSON.stringify(facts));
  const isWanted = (file: string) => !NOT_IN_TEMPLATE.test(path.relative(profile, file));
  cpSync(profile, path.join(scratch, 'template'), { recursive: true, filter: isWanted });
}

async function readHostOrigin({ devtools }: Browser) {
  const page = { url: 'chrome://web-app-internals/' };
  const { targetId } = await until('page', () => devtools.send('Target.createTarget', page));
  const internals = await devtools.attach(targetId);
  let pause = 100; // grows, since a busy machine may need seconds to draw the page
  const look = async () => {
    const origin = await internals.evaluate(findHostOrigin);
    if (!origin) await internals.send('Page.reload').then(() => sleep((pause *= 1.2)));
    return origin;
  };
  return until('installed host page', look);
}

/** The origin stands only on this page; newer versions of Chromium have it within nested shadow roots. */
function findHostOrigin() {
  const textOf = (root: Element | ShadowRoot): string =>
    root.textContent + [...root.querySelectorAll('*')].map((e) => (e.shadowRoot ? textOf(e.shadowRoot) : '')).join('');
  return textOf(document.documentElement).match(/isolated-app:\/\/[a-z0-9]+/)?.[0];
}
