export { MissingScreen as VerifyEmailPage } from '../MissingScreen.tsx'
