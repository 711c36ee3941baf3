import { holdQuestions } from './hold-questions.ts';
import { keepPlace } from './keep-place.ts';
import { provideStorage } from './provide-storage.ts';
import { stayInView } from './stay-in-view.ts';

const PARTS = [provideStorage, holdQuestions, stayInView, keepPlace];

/** The first script of each page that the agent wrote. It leaves no trace, as pages count their elements. */
export const SERVED_PAGE_SCRIPT = `${PARTS.map((part) => `(${String(part)})();`).join('')}document.currentScript.remove();`;
