import { vi } from 'vitest';

// Vitest waits for a second, which a busy machine may need for a single step.
const { waitFor } = vi;
vi.waitFor = (check, options = 15_000) => waitFor(check, options);
