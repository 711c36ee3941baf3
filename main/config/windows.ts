import { isEn } from './env.ts';

export const MAIN_WINDOW_TITLE = isEn ? 'Orbisk Agent' : 'Orbisk';
export const MAIN_WINDOW_WIDTH = 1400;
export const MAIN_WINDOW_HEIGHT = 900;
export const MAIN_WINDOW_MIN_WIDTH = 768;
export const MAIN_WINDOW_MIN_HEIGHT = 600;
export const LOGIN_WINDOW_WIDTH = isEn ? 600 : 700;
export const LOGIN_WINDOW_HEIGHT = isEn ? 660 : 450;
export const ONBOARDING_WINDOW_WIDTH = 1024;
export const ONBOARDING_WINDOW_HEIGHT = 768;
