// Node's main program. It runs the application in turn.
void require('../start.ts').run();
