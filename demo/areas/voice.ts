import { type Demo, refuse } from '../demo.ts'

/** The demonstration has no voice of its own, so the portal reads answers with the system's. */
export default function voice(demo: Demo) {
  demo.api.post('/voz', () => refuse(501, 'Este servidor no tiene voz.'))
}
