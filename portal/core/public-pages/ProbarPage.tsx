export { MissingScreen as ProbarPage } from '../MissingScreen.tsx'
