/**
 * Loads the section page. The router uses this, and code that opens a section without a click: it waits for the
 * download before it navigates, so that the current page stays on screen until then.
 */
export const fetchSectionPage = () => import('./SectionPage.tsx')
