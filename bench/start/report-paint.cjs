// Loaded before the application, into either of the two programs that bench/start.ts compares.
const { app, BrowserWindow } = require('electron');

const firstPaint = `new Promise((resolve) => {
  const report = (list) => resolve(performance.timeOrigin + list.getEntries()[0].startTime);
  new PerformanceObserver(report).observe({ type: 'paint', buffered: true });
})`;

void app.whenReady().then(() => {
  const timer = setInterval(async () => {
    const window = BrowserWindow.getAllWindows()[0];
    if (!window?.webContents.getURL()) return;
    clearInterval(timer);
    console.log(`painted at ${await window.webContents.executeJavaScript(firstPaint)}`);
  }, 20);
});
