/** For the router, and for whoever leads to a section without being asked: what is on screen stays until it is there. */
export const fetchSectionPage = () => import('./SectionPage.tsx')
