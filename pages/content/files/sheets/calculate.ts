import type { CellObject } from '@e965/xlsx';
import initialise, { Model } from '@ironcalc/wasm';
import engine from '@ironcalc/wasm/wasm_bg.wasm?url';
import { type CellSheet, isFilled, cellText } from './sheet-cells.ts';

/** The engine answers in text only; this format has all digits. */
const EXACT = '0.00000000000000E+00';
const NUMBER = 1;
const ERROR = 16;
const UNKNOWN_FUNCTION = '#NAME?';

interface Place {
  readonly cell: CellObject;
  readonly row: number;
  readonly column: number;
}
export type NamedSheet = readonly [name: string, sheet: CellSheet];

const filledCells = (sheet: CellSheet): Place[] =>
  sheet['!data'].flatMap((cells, row) =>
    (cells ?? []).flatMap((cell, column) => (isFilled(cell) ? [{ cell, row: row + 1, column: column + 1 }] : [])),
  );

function inputOf(cell: CellObject): string {
  const { f: formula, t: type, v: value } = cell;
  if (formula !== undefined) return `=${formula}`;
  if (type === 's') return `'${String(value)}`;
  if (type === 'b') return value ? 'TRUE' : 'FALSE';
  return type === 'e' ? cellText(cell) : String(value);
}

/** Works out all formulas and writes the results into their cells; one with an unknown function keeps none. */
export async function calculate(sheets: readonly NamedSheet[]): Promise<void> {
  await initialise({ module_or_path: engine });
  const model = new Model('book', 'en', 'UTC', 'en');
  try {
    model.pauseEvaluation();
    sheets.forEach(([name], sheet) => {
      if (sheet > 0) model.newSheet();
      model.renameSheet(sheet, name);
    });
    const formulas: { cell: CellObject; at: [sheet: number, row: number, column: number] }[] = [];
    sheets.forEach(([, content], sheet) => {
      for (const { cell, row, column } of filledCells(content)) {
        model.setUserInput(sheet, row, column, inputOf(cell));
        if (cell.f === undefined) continue;
        model.updateRangeStyle({ sheet, row, column, width: 1, height: 1 }, 'num_fmt', EXACT);
        formulas.push({ cell, at: [sheet, row, column] });
      }
    });
    model.resumeEvaluation();
    model.evaluate();
    for (const { cell, at } of formulas)
      Object.assign(cell, resultOf(model.getFormattedCellValue(...at), model.getCellType(...at)));
  } finally {
    model.free();
  }
}

function resultOf(text: string, type: number): Partial<CellObject> {
  if (text === UNKNOWN_FUNCTION) return { v: undefined };
  if (type === NUMBER && text) return { t: 'n', v: Number(text), w: undefined };
  return { t: type === ERROR ? 'e' : 's', v: text, w: text };
}
