import { ConfigProvider } from 'antd';
import { createContext, use, type ReactNode } from 'react';
import { LAYERS } from './layers.ts';

const LayerContext = createContext<number>(LAYERS.base);

interface LayerProviderProps {
  readonly base: number;
  readonly children: ReactNode;
}

/** Content of a frame that lies higher than the dialogs: its own menus, tips and dialogs open above that frame. */
export function LayerProvider({ base, children }: LayerProviderProps) {
  return (
    <LayerContext value={base}>
      <ConfigProvider theme={{ token: { zIndexPopupBase: base } }}>{children}</ConfigProvider>
    </LayerContext>
  );
}

/** The stacking order of something that floats, seen from where it is opened. */
export function useLayer(layer: Exclude<keyof typeof LAYERS, 'base'>): number {
  return use(LayerContext) + LAYERS[layer];
}
