import mermaid from 'mermaid';
import type { DiagramAnswer, DiagramRequest } from '#contract/frames/diagram-frame.ts';

// Runs in a frame of its own, as one script with the library.

let count = 0;

async function draw({ code, isDark }: DiagramRequest): Promise<DiagramAnswer> {
  try {
    mermaid.initialize({
      startOnLoad: false,
      securityLevel: 'strict',
      suppressErrorRendering: true,
      theme: isDark ? 'dark' : 'default',
      // The result is shown as a picture, which knows the system's fonts only.
      fontFamily: 'sans-serif',
    });
    count += 1;
    const { svg } = await mermaid.render(`diagram-${count}`, code);
    return { svg };
  } catch (error) {
    return { error: String(error) };
  }
}

addEventListener('message', ({ data, ports: [port] }: MessageEvent<DiagramRequest>) => {
  void draw(data).then((answer) => port?.postMessage(answer));
});
