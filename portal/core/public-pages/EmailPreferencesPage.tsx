export { MissingScreen as EmailPreferencesPage } from '../MissingScreen.tsx'
