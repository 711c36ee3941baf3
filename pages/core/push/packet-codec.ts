import protobuf from 'protobufjs';
import { PACKET_SCHEMA } from '#contract/records/packet.ts';

/** The fields of a frame that this side reads or writes. */
export interface Packet {
  readonly cmd: number;
  readonly user_id?: string;
  readonly device_id?: string;
  readonly payload: Uint8Array;
}

const packetType = protobuf.parse(PACKET_SCHEMA, { keepCase: true }).root.lookupType('Packet');

export const encodePacket = (packet: Packet): Uint8Array<ArrayBuffer> =>
  new Uint8Array(packetType.encode(packetType.fromObject(packet)).finish());

/** Throws when the bytes are no packet. */
export const decodePacket = (bytes: Uint8Array): Packet => packetType.decode(bytes) as unknown as Packet;
