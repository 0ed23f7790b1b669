/**
 * The website of ARCA. An environment variable of the build can change it, and `vite.config.ts` passes that variable to
 * the portal.
 */
const SITE = import.meta.env.BRIVOK_ARCA_SITE_URL?.trim().replace(/\/$/, '') || 'https://www.arca.gob.ar'

export const DELEGATION_GUIDE = `${SITE}/ws/WSAA/ADMINREL.DelegarWS.pdf`
export const CERTIFICATE_GUIDE = `${SITE}/ws/documentacion/certificados.asp`
