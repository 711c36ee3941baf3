// Without the cache Node would turn our TypeScript, and the application's large bundle, anew at every start.
const path = require('node:path');
require('node:module').enableCompileCache(path.join(__dirname, '../../node_modules/.cache/runtime'));
require('../start.ts');
