/** One binary frame of the push channel. */
export const PACKET_SCHEMA = `
syntax = "proto3";
enum Command {
  Unknown = 0;
  MsgReceivedAck = 1;
  LoginSuccess = 2;
  Business = 100;
  BusinessStreaming = 101;
}
message Packet {
  Command cmd = 1;
  int32 biz_type = 2;
  string trace_id = 3;
  uint32 sid = 4;
  int64 send_at = 5;
  optional string user_id = 6;
  optional string device_id = 7;
  optional int64 seq_id = 8;
  bytes payload = 100;
}
`;
export const Command = {
  Unknown: 0,
  MsgReceivedAck: 1,
  LoginSuccess: 2,
  Business: 100,
  BusinessStreaming: 101,
} as const;
/** Outside the schema's commands: a sign of life in either direction. */
export const PING_COMMAND = 3;
export const PUSH_PATH = '/connection/ws';
