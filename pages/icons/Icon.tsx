import type { ReactNode } from 'react';

import { Picture } from './Picture.tsx';

export interface Sized {
  /** Width and height in pixels. */
  readonly size?: number;
}

export interface Styled {
  readonly className?: string;
}

export interface Coloured {
  readonly color?: string;
}

/** Side of the grid on which every outline is drawn, in lines two units wide. */
const GRID = 24;
/** Share of the box that the grid covers; the rest is an even margin. A box of 20 px gets lines of 1.5 px. */
const COVER = 0.9;

interface IconProps extends Sized, Styled, Coloured {
  readonly width?: string;
  readonly height?: string;
  /** Width and height of the view box; one number for a square. */
  readonly box: number | readonly [width: number, height: number];
  /** Path data on the grid, drawn as lines. */
  readonly lines?: string;
  /** Path data on the grid, drawn as filled shapes. */
  readonly shapes?: string;
  /** Share of the box that the grid covers, for drawings that fill their box. */
  readonly cover?: number;
  /** Width of the lines in units of the view box, where the common weight does not fit. */
  readonly stroke?: number;
  /** Further parts of the drawing, on the grid. */
  readonly children?: ReactNode;
}

/** Draws every icon in one colour: the text colour of its surroundings, unless another is given. */
export function Icon({
  box,
  lines,
  shapes,
  stroke,
  cover = COVER,
  color = 'currentColor',
  children,
  ...root
}: IconProps) {
  const [boxWidth, boxHeight] = typeof box === 'number' ? [box, box] : box;
  const scale = (Math.min(boxWidth, boxHeight) * cover) / GRID;
  const left = (boxWidth - GRID * scale) / 2;
  const top = (boxHeight - GRID * scale) / 2;
  return (
    <Picture box={box} {...root}>
      <g
        transform={`translate(${left} ${top}) scale(${scale})`}
        stroke={color}
        strokeWidth={stroke ? stroke / scale : 2}
        strokeLinecap="round"
        strokeLinejoin="round"
      >
        {lines && <path d={lines} />}
        {shapes && <path d={shapes} fill={color} fillRule="evenodd" stroke="none" />}
        {children}
      </g>
    </Picture>
  );
}
