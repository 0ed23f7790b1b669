/**
 * Loads the code of the section page. Wait for this before opening a section that the assistant has created. Until
 * then, the user can go on typing on the current page.
 */
export const loadSectionPageCode = () => import('./SectionPage.tsx')
