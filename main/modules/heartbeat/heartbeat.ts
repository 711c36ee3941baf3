import { net, powerMonitor } from 'electron';
import { isDev } from '#main/config/env.ts';
import { logger } from '#main/utils/logger.ts';
import { getHeartbeatHeaders, getHeartbeatUrl } from './heartbeat-request.ts';
import { getMacAddress } from './mac-address.ts';

const HEARTBEAT_INTERVAL = 10_000;

/** Tells the service that the application runs on this machine. */
class HeartbeatManager {
  #intervalId: NodeJS.Timeout | undefined;
  #macAddress = '';

  get isRunning() {
    return this.#intervalId !== undefined;
  }

  start() {
    if (this.isRunning) return;
    this.#macAddress = getMacAddress();
    if (!this.#macAddress) console.warn('[Heartbeat] MAC address not available, heartbeat disabled');
    this.#intervalId = setInterval(() => void this.#sendHeartbeat(), HEARTBEAT_INTERVAL);
  }

  stop() {
    clearInterval(this.#intervalId);
    this.#intervalId = undefined;
  }

  async #sendHeartbeat() {
    // The system lists no interface that is not connected, as in the first seconds after a wake-up or a login.
    this.#macAddress ||= getMacAddress();
    if (!this.#macAddress) return;
    const url = getHeartbeatUrl();
    const body = JSON.stringify({ mac_address: this.#macAddress });
    const details = `${url}, mac_address: ${this.#macAddress}`;
    try {
      const response = await net.fetch(url, { method: 'POST', headers: getHeartbeatHeaders(), body });
      await response.body?.cancel();
      if (!isDev) logger.info(`[Heartbeat] Sent heartbeat successfully: ${details}`);
    } catch (error) {
      if (!isDev) logger.error(`[Heartbeat] Failed: ${details}, error: ${(error as Error).message}`);
    }
  }
}

const heartbeatManager = new HeartbeatManager();
let isWatchingSleep = false;

/** A wake-up starts again only what the sleep has stopped. */
function watchSleep() {
  let isResumeDue = false;
  powerMonitor.on('suspend', () => {
    isResumeDue = heartbeatManager.isRunning;
    if (!isResumeDue) return;
    logger.info('system suspend, stop heartbeat');
    heartbeatManager.stop();
  });
  powerMonitor.on('resume', () => {
    if (!isResumeDue) return;
    isResumeDue = false;
    logger.info('system resume, start heartbeat');
    heartbeatManager.start();
  });
}

export function initHeartbeat() {
  heartbeatManager.start();
  if (isWatchingSleep) return;
  isWatchingSleep = true;
  watchSleep();
}

export const stopHeartbeat = () => heartbeatManager.stop();
