export { MissingScreen as WhatsappLinkPage } from '../MissingScreen.tsx'
