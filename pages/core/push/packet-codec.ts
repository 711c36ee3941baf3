// The whole library makes its code at run time, which the pages' content policy refuses.
import protobuf from 'protobufjs/minimal.js';

/** The fields of a frame that this side reads or writes. */
export interface Packet {
  readonly cmd: number;
  readonly user_id?: string;
  readonly device_id?: string;
  readonly payload: Uint8Array;
}

/** Their numbers in the schema of `contract/records/packet.ts`. */
const Field = { cmd: 1, user_id: 6, device_id: 7, payload: 100 } as const;
const WireType = { number: 0, bytes: 2 } as const;
const tag = (field: number, wireType: number) => (field << 3) | wireType;

export function encodePacket({ cmd, user_id, device_id, payload }: Packet): Uint8Array<ArrayBuffer> {
  const writer = protobuf.Writer.create();
  writer.uint32(tag(Field.cmd, WireType.number)).int32(cmd);
  if (user_id !== undefined) writer.uint32(tag(Field.user_id, WireType.bytes)).string(user_id);
  if (device_id !== undefined) writer.uint32(tag(Field.device_id, WireType.bytes)).string(device_id);
  writer.uint32(tag(Field.payload, WireType.bytes)).bytes(payload);
  return new Uint8Array(writer.finish());
}

/** Throws when the bytes are no packet. */
export function decodePacket(bytes: Uint8Array): Packet {
  const reader = protobuf.Reader.create(bytes);
  let cmd = 0;
  let payload: Uint8Array = new Uint8Array();
  while (reader.pos < reader.len) {
    const read = reader.tag();
    if (read === tag(Field.cmd, WireType.number)) cmd = reader.int32();
    else if (read === tag(Field.payload, WireType.bytes)) payload = reader.bytes();
    else reader.skipType(read & 7);
  }
  return { cmd, payload };
}
