/**
 * For the router, and for code that opens a section without a click. It waits for this download, so that the current
 * page stays until then.
 */
export const fetchSectionPage = () => import('./SectionPage.tsx')
