// The least that an Electron program can do: one window with one word.
const { app, BrowserWindow } = require('electron');

app.setPath('userData', process.env.APP_DATA_DIR);
void app.whenReady().then(() => new BrowserWindow().loadURL('data:text/html,Hello'));
