export { MissingScreen as LoginPage } from '../MissingScreen.tsx'
