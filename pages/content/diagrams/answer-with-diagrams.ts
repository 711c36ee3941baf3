import mermaid from 'mermaid';
import type { DiagramAnswer, DiagramRequest, DrawnDiagram } from '#contract/frames/diagram-frame.ts';
import { makeLabelsReadable } from './readable-labels.ts';

// Runs in a frame of its own, as one script with the library.

/** More than a message has room for. */
const MOST_PIXELS = 2000;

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
    return await asPicture(svg, isDark ? '#1e1e1e' : '#fff');
  } catch (error) {
    return { error: String(error) };
  }
}

/** Done here, as reading a large drawing would hold up the typing in the page. */
async function asPicture(text: string, ground: string): Promise<DrawnDiagram> {
  // As HTML: labels hold "<br>", which is no XML.
  const svg = new DOMParser().parseFromString(text, 'text/html').querySelector('svg');
  if (!svg) throw new Error('The library gave no picture');
  const width = sizeOf(svg, 'width') || 800;
  const height = sizeOf(svg, 'height') || 600;
  svg.setAttribute('width', `${width}`);
  svg.setAttribute('height', `${height}`);
  // Only what stands in a document has places and colours.
  document.body.append(svg);
  makeLabelsReadable(svg, ground);
  svg.remove();
  const title = svg.querySelector(':scope > title')?.textContent || undefined;
  const whole = new XMLSerializer().serializeToString(svg);
  return { svg: whole, preview: await paint(whole, width, height), width, height, title };
}

async function paint(svg: string, width: number, height: number): Promise<string> {
  const image = new Image();
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = () => reject(new Error('The picture cannot be painted'));
    image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  });
  const scale = Math.min(devicePixelRatio, MOST_PIXELS / width, MOST_PIXELS / height);
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(width * scale);
  canvas.height = Math.ceil(height * scale);
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL();
}

/** The library writes the width "100%", but a picture needs the size of the drawing. */
function sizeOf(svg: SVGSVGElement, side: 'width' | 'height'): number {
  const written = svg.getAttribute(side) ?? '';
  return svg.viewBox.baseVal?.[side] || (written.endsWith('%') ? 0 : Number.parseFloat(written));
}

addEventListener('message', ({ data, ports: [port] }: MessageEvent<DiagramRequest>) => {
  void draw(data).then((answer) => port?.postMessage(answer));
});
