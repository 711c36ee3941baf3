// Node loads this file first. Without the cache it would turn our TypeScript, and the application's large bundle, anew
// at every start.
const path = require('node:path');
const { isMainThread } = require('node:worker_threads');

// Worker threads load this file too, and forked processes would inherit Node's flags: neither gets a browser
if (isMainThread) {
  process.execArgv = [];
  require('node:module').enableCompileCache(path.join(__dirname, '../../node_modules/.cache/runtime'));
  require('../start.ts').provideElectron();
}
