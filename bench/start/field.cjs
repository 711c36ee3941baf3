// The least program in which somebody can write: one window with one field.
const { app, BrowserWindow } = require('electron');
const path = require('node:path');

app.setPath('userData', process.env.APP_DATA_DIR);
void app.whenReady().then(() => new BrowserWindow().loadFile(path.join(__dirname, 'field.html')));
