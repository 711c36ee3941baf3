// A page of ours in a frame gets no bridge of its own: it uses that of the page around it. A foreign page shows none.
if (parent !== window && !('desktopPlatform' in globalThis)) {
  for (const name of Object.getOwnPropertyNames(parent)) {
    if (name === 'desktopPlatform' || name.endsWith('API')) Reflect.set(globalThis, name, Reflect.get(parent, name));
  }
}
