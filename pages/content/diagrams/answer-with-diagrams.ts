import mermaid from 'mermaid';
import type { DiagramAnswer, DiagramRequest, DrawnDiagram } from '#contract/frames/diagram-frame.ts';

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
    return asPicture(svg);
  } catch (error) {
    return { error: String(error) };
  }
}

/** Done here, as reading a large drawing would hold up who types in the page. */
function asPicture(text: string): DrawnDiagram {
  // As HTML: labels hold "<br>", which is no XML.
  const svg = new DOMParser().parseFromString(text, 'text/html').querySelector('svg');
  if (!svg) throw new Error('The library gave no picture');
  const width = sizeOf(svg, 'width') || 800;
  const height = sizeOf(svg, 'height') || 600;
  svg.setAttribute('width', `${width}`);
  svg.setAttribute('height', `${height}`);
  const title = svg.querySelector(':scope > title')?.textContent || undefined;
  return { svg: new XMLSerializer().serializeToString(svg), width, height, title };
}

/** The library writes the width "100%", but a picture needs the size of the drawing. */
function sizeOf(svg: SVGSVGElement, side: 'width' | 'height'): number {
  const written = svg.getAttribute(side) ?? '';
  return svg.viewBox.baseVal?.[side] || (written.endsWith('%') ? 0 : Number.parseFloat(written));
}

addEventListener('message', ({ data, ports: [port] }: MessageEvent<DiagramRequest>) => {
  void draw(data).then((answer) => port?.postMessage(answer));
});
