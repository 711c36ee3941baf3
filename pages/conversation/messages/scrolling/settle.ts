const MOST_CHANGES = 5;

/** Runs an action once the content of a list has stopped growing, or has grown often enough. */
export class Settler {
  #frame = 0;

  run(list: HTMLElement, act: () => void): void {
    this.cancel();
    let height = list.scrollHeight;
    let changes = 0;
    const look = () => {
      const now = list.scrollHeight;
      if (now === height || changes === MOST_CHANGES) {
        act();
        return;
      }
      height = now;
      changes += 1;
      this.#frame = requestAnimationFrame(look);
    };
    this.#frame = requestAnimationFrame(look);
  }

  cancel(): void {
    cancelAnimationFrame(this.#frame);
  }
}
