// Loaded before the application, into either of the two programs that bench/start.ts compares.
const { app } = require('electron');
const { typeLetter } = require('./type-letter.cjs');

void app.whenReady().then(async () => console.log(`reported at ${await typeLetter()}`));
