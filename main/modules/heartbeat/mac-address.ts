import { networkInterfaces } from 'node:os';

const NO_ADDRESS = '00:00:00:00:00:00';

/** The hardware address of the first real network interface, or an empty text. */
export function getMacAddress(): string {
  try {
    const addresses = Object.values(networkInterfaces()).flatMap((entries) => entries ?? []);
    return addresses.find(({ internal, mac }) => !internal && mac && mac !== NO_ADDRESS)?.mac ?? '';
  } catch (error) {
    console.error('[Heartbeat] Failed to get MAC address:', error);
    return '';
  }
}
