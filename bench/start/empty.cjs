// The least that an Electron program can do: one window with one word.
const { app, BrowserWindow } = require('electron');
const { join } = require('node:path');

app.setPath('userData', process.env.APP_DATA_DIR);
void app.whenReady().then(() => new BrowserWindow().loadFile(join(__dirname, 'empty.html')));
