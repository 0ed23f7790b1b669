export { MissingScreen as SetupPage } from '../MissingScreen.tsx'
