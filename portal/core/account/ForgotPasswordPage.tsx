export { MissingScreen as ForgotPasswordPage } from '../MissingScreen.tsx'
