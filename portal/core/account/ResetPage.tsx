export { MissingScreen as ResetPage } from '../MissingScreen.tsx'
