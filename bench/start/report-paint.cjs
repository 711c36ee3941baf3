// Loaded before the application, into either of the two programs that bench/start.ts compares.
const { app, BrowserWindow } = require('electron');
const { setTimeout: sleep } = require('node:timers/promises');

const firstPaint = `new Promise((resolve) => {
  const report = (list) => resolve(performance.timeOrigin + list.getEntries()[0].startTime);
  new PerformanceObserver(report).observe({ type: 'paint', buffered: true });
})`;

void app.whenReady().then(async () => {
  let window;
  while (!window?.webContents.getURL()) {
    await sleep(20);
    [window] = BrowserWindow.getAllWindows();
  }
  console.log(`reported at ${await window.webContents.executeJavaScript(firstPaint)}`);
});
