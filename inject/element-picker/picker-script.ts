import { describeElement } from './describe-element.ts';
import { drawMarks } from './draw-marks.ts';
import { pickElements } from './pick-elements.ts';

/** The script that hosted sites include in their pages. */
export const PICKER_SCRIPT = `(${String(pickElements)})(${String(describeElement)}, ${String(drawMarks)});`;
