export { MissingScreen as AccessRequestPage } from '../MissingScreen.tsx'
