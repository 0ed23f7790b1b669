import type { AuthorizationPage } from '#core/api/commonRecords.ts'
import { authorise } from '#core/authorisation.ts'

/** From the environment of the build. */
const GOOGLE_ORIGIN = import.meta.env.BRIVOK_GOOGLE_AUTH_ORIGIN?.trim() || 'https://accounts.google.com'

/** Leaves for Google's page, or for one under our own `/api/`, and for no other. */
export const authoriseGoogle = (start: () => Promise<AuthorizationPage>) =>
  authorise({ start, origin: GOOGLE_ORIGIN, refused: 'No pudimos abrir Google.' })
