import { createRoot } from 'react-dom/client';
import { HttpApi } from '../../src/api/http_api.ts';
import { App } from '../../src/app/App.tsx';
import { pages } from '../../src/app/pages.ts';
import { ScreenAdapter } from '../../src/common/screen_adapter.ts';
import { providePages } from '../../src/navigation/page_loader.ts';
import { stack } from '../../src/navigation/stack.ts';
import { loadPlatform } from '../../src/platform/load.ts';
import { control, signedInMemory } from '../control.ts';
import { Gallery } from './Gallery.tsx';
import '../../src/app/development.ts';
import '../../src/ui/theme.css';

// The app itself, but it opens on the gallery: dialogs, toasts and pages work as they do there.
await loadPlatform();
ScreenAdapter.init();
// Only users may upload pictures, or see what the wizard asks for.
const memory = await signedInMemory(control(location.origin, 'main'), '13800000008', 'kit');
for (const [key, value] of Object.entries(memory)) localStorage.setItem(key, value);
await HttpApi.tokenLogin();
providePages({ ...pages, '/': async () => ({ default: Gallery }) });
stack.push({ kind: 'page', path: '/' });
createRoot(document.getElementById('root') as HTMLElement).render(<App />);
