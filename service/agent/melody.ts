const RATE = 8000;
/** In hertz, each for a third of a second. */
const NOTES = [392, 440, 494, 587, 494, 440, 392, 294];

/** A short tune as a WAV file. */
export function melody(): Uint8Array {
  const length = Math.round(RATE / 3);
  const samples = NOTES.flatMap((pitch) =>
    Array.from({ length }, (_, at) => {
      const fading = 1 - at / length;
      return 128 + Math.round(80 * fading * Math.sin((2 * Math.PI * pitch * at) / RATE));
    }),
  );
  const header = Buffer.alloc(44);
  header.write('RIFF', 0);
  header.writeUInt32LE(36 + samples.length, 4);
  header.write('WAVEfmt ', 8);
  // Plain samples of one byte, on one channel.
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(RATE, 24);
  header.writeUInt32LE(RATE, 28);
  header.writeUInt16LE(1, 32);
  header.writeUInt16LE(8, 34);
  header.write('data', 36);
  header.writeUInt32LE(samples.length, 40);
  return Buffer.concat([header, Buffer.from(samples)]);
}
