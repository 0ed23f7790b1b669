export { MissingScreen as DesktopLoginPage } from '../MissingScreen.tsx'
