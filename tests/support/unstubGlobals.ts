import { afterEach, vi } from 'vitest'

// Before the next file is loaded: the files share their modules, and some look only once whether they run on a page.
afterEach(() => void vi.unstubAllGlobals())
