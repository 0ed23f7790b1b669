export { MissingScreen as AuthCallbackPage } from '../MissingScreen.tsx'
