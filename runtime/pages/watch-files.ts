/** The files that wait under this number in the preload world. */
export type PathQuestion = { readonly id: number; readonly count: number };
declare global {
  var askForPaths: (text: string) => void;
  var filesInQuestion: Map<number, File[]>;
  var receivePaths: (id: number, paths: string[]) => void;
}

/**
 * A preload script must get a file's path at once, but only the runtime knows it. So the event that brings files waits
 * until their paths are here, and then happens once more.
 * The function travels to the pages as text, so it stands alone.
 */
export function watchFiles() {
  const paths = new Map<string, string>();
  const repeats = new Map<number, () => void>();
  let lastId = 0;
  const nameOf = ({ name, size, lastModified }: File) => `${lastModified} ${size} ${name}`;

  window.filesInQuestion = new Map();
  window.receivePaths = (id, found) => {
    window.filesInQuestion.get(id)!.forEach((file, index) => {
      if (found[index]) paths.set(nameOf(file), found[index]);
    });
    window.filesInQuestion.delete(id);
    repeats.get(id)!();
    repeats.delete(id);
  };

  const hold = (event: Event, files: FileList | null | undefined, repeat: () => void) => {
    if (!event.isTrusted || !files?.length) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    const id = ++lastId;
    window.filesInQuestion.set(id, [...files]);
    repeats.set(id, repeat);
    window.askForPaths(JSON.stringify({ id, count: files.length } satisfies PathQuestion));
  };

  for (const type of ['input', 'change']) {
    const listener = (event: Event) => {
      const input = event.composedPath()[0];
      if (!(input instanceof HTMLInputElement) || input.type !== 'file') return;
      hold(event, input.files, () =>
        input.dispatchEvent(new Event(type, { bubbles: true, composed: type === 'input' })),
      );
    };
    window.addEventListener(type, listener, true);
  }
  const onDrop = (event: DragEvent) => {
    const { dataTransfer, clientX, clientY, screenX, screenY } = event;
    const target = event.composedPath()[0]!;
    // The old record is empty once this event is over
    const copy = new DataTransfer();
    for (const file of dataTransfer?.files ?? []) copy.items.add(file);
    const place = { clientX, clientY, screenX, screenY, bubbles: true, cancelable: true, composed: true };
    hold(event, dataTransfer?.files, () =>
      target.dispatchEvent(new DragEvent('drop', { ...place, dataTransfer: copy })),
    );
  };
  window.addEventListener('drop', onDrop, true);

  return (file: File) => paths.get(nameOf(file)) ?? '';
}
