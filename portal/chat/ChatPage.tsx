export { MissingScreen as ChatPage } from '#core/MissingScreen.tsx'
