export { MissingScreen as SignupPage } from '../MissingScreen.tsx'
