import { type Demo, rejectRequest } from '../demo.ts'

/** The demo has no voice of its own, so the portal reads answers aloud with that of the operating system. */
export default function voice(demo: Demo) {
  demo.api.post('/voz', () => rejectRequest(501, 'Este servidor no tiene voz.'))
}
