import { useEffect, useRef, useState } from 'react';
import { openSlide } from '../open-slide.ts';
import stageStyles from '../SlideInteractPage.module.css';
import { EditingOverlay } from './EditingOverlay.tsx';
import { InteractManager } from './InteractManager.ts';

// The keys of undo are others on another system.
Object.assign(globalThis, { desktopPlatform: { platform: 'linux' } });

const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><rect width="400" height="300" fill="#7aa7c7"/><path d="M0 220l110-90 90 70 80-50 120 90v60H0z" fill="#2b5d7d"/></svg>',
)}`;

const SLIDE = `<!doctype html>
<html lang="en">
<head>
<style>
  body { margin: 0; background: #f6f1e7; color: #22303c; font: 24px/1.5 Georgia, serif }
  .slide { position: relative; width: 1280px; height: 720px; padding: 24px 64px; box-sizing: border-box }
  h1 { margin: 0 0 24px; font-size: 56px; line-height: 1.2 }
  .columns { display: flex; gap: 48px }
  .columns > div { flex: 1 }
  .note { position: absolute; right: 80px; bottom: 90px; width: 260px; padding: 20px; background: #d8572a; color: #fff; transform: rotate(-6deg) }
  img { width: 480px; border-radius: 12px }
  table { border-collapse: collapse } td, th { padding: 4px 24px 4px 0; text-align: left }
</style>
</head>
<body>
<div class="slide">
  <h1>Tides of the <em>northern</em> coast</h1>
  <div class="columns">
    <div>
      <p><strong>Twice a day</strong> the sea comes and goes &mdash; read more <a href="https://tides.example">here</a>.</p>
      <ul><li>High water at noon</li><li>Low water at six</li></ul>
      <table><tr><th>Port</th><th>Metres</th></tr><tr><td>Aber</td><td>4.2</td></tr></table>
    </div>
    <div><img src="${PICTURE}" alt="The coast"></div>
  </div>
  <div class="note">Turned by six degrees</div>
</div>
</body>
</html>
`;

/** A slide as it is edited, without the editor's page around it. */
export default function EditingDemo() {
  const stage = useRef<HTMLDivElement>(null);
  const [editing, setEditing] = useState<InteractManager>();
  useEffect(() => {
    const opened = new InteractManager(() => false);
    const container = stage.current as HTMLDivElement;
    let isClosed = false;
    void openSlide(SLIDE, 'https://decks.example/tides/1.html', container, () => opened.updateState()).then((slide) => {
      if (isClosed) return slide.frame.remove();
      slide.frame.hidden = false;
      opened.show(slide);
      return setEditing(opened);
    });
    return () => {
      isClosed = true;
      opened.close();
      container.replaceChildren();
    };
  }, []);
  return (
    <div className={stageStyles.stage}>
      <div ref={stage} className={stageStyles.layer} />
      {editing && <EditingOverlay editing={editing} />}
    </div>
  );
}
