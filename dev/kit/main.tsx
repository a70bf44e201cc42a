import { createRoot } from 'react-dom/client';
import { App } from '../../src/app/App.tsx';
import { pages } from '../../src/app/pages.ts';
import { ScreenAdapter } from '../../src/common/screen_adapter.ts';
import { providePages } from '../../src/navigation/page_loader.ts';
import { stack } from '../../src/navigation/stack.ts';
import { loadPlatform } from '../../src/platform/load.ts';
import { Gallery } from './Gallery.tsx';
import '../../src/app/development.ts';
import '../../src/ui/theme.css';

// The app itself, but it opens on the gallery: dialogs, toasts and pages work as they do there.
await loadPlatform();
ScreenAdapter.init();
providePages({ ...pages, '/': async () => ({ default: Gallery }) });
stack.push({ kind: 'page', path: '/' });
createRoot(document.getElementById('root') as HTMLElement).render(<App />);
