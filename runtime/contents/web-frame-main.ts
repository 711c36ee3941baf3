import type { Part } from '../part.ts';
import type { FrameRecord, FrameTree } from './frame-tree.ts';

type Owner = {
  readonly frameTree: FrameTree;
  readonly send: (channel: string, ...args: unknown[]) => void;
  readonly isDestroyed: () => boolean;
};

export const routingIdOf = ({ id, parentId }: FrameRecord) => (parentId ? Number.parseInt(id.slice(0, 6), 16) : 1);

/** The document of one frame. The next document gets a new one. */
export class WebFrameMain implements Part<Electron.WebFrameMain> {
  readonly #owner: Owner;
  readonly #record: FrameRecord;
  readonly processId = 1;
  readonly frameTreeNodeId = 1;

  constructor(owner: Owner, record: FrameRecord) {
    this.#owner = owner;
    this.#record = record;
  }

  get url() {
    return this.#record.url;
  }
  get name() {
    return this.#record.name;
  }
  get frameToken() {
    return this.#record.id;
  }
  get routingId() {
    return routingIdOf(this.#record);
  }
  get origin() {
    if (!URL.canParse(this.url) || this.url.startsWith('about:')) {
      return this.#owner.frameTree.originOf(this.#record.id) ?? 'null';
    }
    const { protocol, host, origin } = new URL(this.url);
    return protocol === 'app:' ? `${protocol}//${host}` : origin;
  }
  get detached() {
    return this.#owner.frameTree.find(this.#record.id) === undefined;
  }

  get parent(): Electron.WebFrameMain | null {
    const record = this.#owner.frameTree.find(this.#record.parentId ?? '');
    return record ? this.#wrap(record) : null;
  }
  get top(): Electron.WebFrameMain | null {
    return this.parent?.top ?? (this as unknown as Electron.WebFrameMain);
  }
  get frames() {
    const children = this.#owner.frameTree.frames.filter(({ parentId }) => parentId === this.#record.id);
    return children.map((record) => this.#wrap(record));
  }
  get framesInSubtree(): Electron.WebFrameMain[] {
    return [this as unknown as Electron.WebFrameMain, ...this.frames.flatMap((frame) => frame.framesInSubtree)];
  }
  #wrap(record: FrameRecord) {
    return new WebFrameMain(this.#owner, record) as unknown as Electron.WebFrameMain;
  }

  isDestroyed() {
    return this.#owner.isDestroyed();
  }
  send(channel: string, ...args: unknown[]) {
    this.#owner.send(channel, ...args);
  }
  executeJavaScript(code: string, userGesture = false) {
    return this.#owner.frameTree.run(this.#record.id, code, userGesture);
  }
}
