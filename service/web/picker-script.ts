import { describeElement } from '#inject/element-picker/describe-element.ts';
import { drawMarks } from '#inject/element-picker/draw-marks.ts';
import { pickElements } from '#inject/element-picker/pick-elements.ts';

/** The script that hosted sites include in their pages. */
export const PICKER_SCRIPT = `(${String(pickElements)})(${String(describeElement)}, ${String(drawMarks)});`;
