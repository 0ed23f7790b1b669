export { MissingScreen as InvitePage } from '../MissingScreen.tsx'
