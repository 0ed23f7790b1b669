/*
 * Gives an organization its own list of platforms and serves it, whole or only the connected ones.
 * A sample organization starts with several platforms connected and also gets `BUILT_PLATFORM`;
 * another starts with none connected. The entries are copies, so changing `conectada` leaves the
 * catalogue as it was.
 */
import type { Platform } from '#core/api/platformRecords.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, statePerOwner } from '../demo.ts'
import { BUILT_PLATFORM, OFFERED_PLATFORMS } from './platforms/catalogue.ts'

const SAMPLE_BANKS = ['Galicia', 'Nacion', 'Santander', 'BBVA']
const SAMPLE_CONNECTIONS = [
  ...SAMPLE_BANKS,
  'MercadoPago',
  'PrismaStandard',
  'Naranja',
  'GetNet',
  'ARCA',
  'MercadoLibre',
  'Correo',
  'Presea',
]

/** An organization's own copy of the catalogue. Other areas connect a platform by setting its `conectada`. */
export const platformsOf = statePerOwner(({ sample = false }: Organization): Platform[] =>
  [...OFFERED_PLATFORMS, ...(sample ? [BUILT_PLATFORM] : [])].map((offered) => ({
    ...offered,
    conectada: sample && SAMPLE_CONNECTIONS.includes(offered.platform),
  })),
)

export default function addPlatformRoutes(demo: Demo) {
  demo.api.get('/platforms', (c) => {
    const all = platformsOf(c.var.session.organization, demo)
    // A value other than `1` returns the whole list.
    return c.json(c.req.query('connected') === '1' ? all.filter(({ conectada }) => conectada) : all)
  })
}
