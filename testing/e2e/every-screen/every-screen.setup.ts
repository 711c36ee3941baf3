import { test } from '@playwright/test';
import { buildScreens } from '#testing/screens-build.ts';

test('the pages are built with a way to open every screen', buildScreens);
