/** A page of ours in a frame gets no bridge of its own: it uses that of the page around it. */
function takeBridge(): void {
  if (parent === window || 'desktopPlatform' in globalThis) return;
  for (const name of Object.getOwnPropertyNames(parent)) {
    if (name === 'desktopPlatform' || name.endsWith('API')) Reflect.set(globalThis, name, Reflect.get(parent, name));
  }
}

try {
  takeBridge();
} catch (error) {
  // The page around is another's, whose objects can't be touched.
  console.error('This page was opened in a foreign one:', error);
}
