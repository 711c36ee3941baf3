// The least that an Electron program can do: one window with one word.
const { app, BrowserWindow } = require('electron');
const path = require('node:path');

app.setPath('userData', process.env.APP_DATA_DIR);
void app.whenReady().then(() => new BrowserWindow().loadFile(path.join(__dirname, 'empty.html')));
