import { type Demo, rejectRequest } from '../demo.ts'

/** The demo cannot read answers aloud, so the portal uses the voice of the operating system. */
export default function addVoiceRoutes(demo: Demo) {
  demo.api.post('/voz', () => rejectRequest(501, 'Este servidor no tiene voz.'))
}
