/*
 * Creates, validates, saves and tests the destinations to which documents are sent.
 * `saveDestination` changes a stored destination in place or adds a new one, after the checks on
 * the name and the settings have passed. For a password or token it records only that one was
 * given, and `testDestination` bases its answer on those marks.
 */
import { randomUUID } from 'node:crypto'
import { asRecord, asText } from '#base/values.ts'
import type { DestinationConfig, DestinationTest, DocumentDestination } from '#core/api/documentRecords.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { DEFAULT_TABLES, getSecretKind, isSafeTableName } from '#settings/documents/destinations/destinationDraft.ts'
import { rejectRequest } from '../../demo.ts'

/** Tests a destination. It only checks whether the access is complete, and contacts no server. */
export function testDestination({ tipo, config, credenciales }: DocumentDestination): DestinationTest {
  const requiredSecret = getSecretKind(tipo, config.autenticacion)
  // The first thing that is missing decides the message. The user is checked before the password,
  // so the password message has a name to show. If no token or password is required, nothing is
  // lacking.
  const lacking =
    (requiredSecret === 'token' && !credenciales?.token_cargado && 'el token') ||
    (requiredSecret === 'password' && !credenciales?.usuario && 'el usuario') ||
    (requiredSecret === 'password' && !credenciales?.clave_cargada && `la clave del usuario ${credenciales?.usuario}`)
  return lacking
    ? { ok: false, detalle: `Falta ${lacking}. Completá el acceso en «Editar» y volvé a probar.` }
    : { ok: true, detalle: 'El acceso está completo. La demostración no se conecta con otros sistemas.' }
}

export function sampleDestinations() {
  const serviceLayer = 'https://gestion.red-interna.example:50000/b1s/v1'
  const real: DocumentDestination = {
    id: 'ebs',
    nombre: 'EBS producción',
    tipo: 'oracle_ebs',
    config: { host: 'ebs.red-interna.example', puerto: 1521, servicio: 'PROD', ...DEFAULT_TABLES },
    credenciales: { usuario: 'XX_BRIVOK', clave_cargada: true },
    envio_real: true,
    mapeo: { version: 3 },
  }
  const simulated: DocumentDestination = {
    id: 'gestion',
    nombre: 'Sistema de gestión',
    tipo: 'api',
    config: {
      url: `${serviceLayer}/PurchaseInvoices`,
      autenticacion: 'sap_b1',
      login_url: `${serviceLayer}/Login`,
      company_db: 'PRODUCCION',
    },
    credenciales: { usuario: 'brivok' },
    envio_real: false,
  }
  // The test runs once the object is complete, as it reads the type, settings and credentials from
  // it.
  real.ultimo_test = testDestination(real)
  return { real, simulated }
}

/**
 * Returns the type so that the caller gets it narrowed to a known value. The checks depend on the
 * type: a web address for `api`; a server, a service and two table names for `oracle_ebs`.
 */
function requireValidConfig(tipo: unknown, config: Record<string, unknown>) {
  if (tipo === 'api') {
    if (!safeWebUrl(config.url)) rejectRequest(400, 'La dirección debe empezar con https:// o http://.')
    return tipo
  }
  if (tipo !== 'oracle_ebs') rejectRequest(400, 'Ese tipo de destino no existe.')
  if (!asText(config.host) || !asText(config.servicio)) rejectRequest(400, 'Completá el servidor y el servicio.')
  if (![config.tabla_cabecera, config.tabla_lineas].map(asText).every(isSafeTableName))
    rejectRequest(400, 'El nombre de una tabla no es válido.')
  return tipo
}

/** Saves a destination. Sending to a new destination is simulated at first. Passwords and tokens are not stored. */
export function saveDestination(
  all: DocumentDestination[],
  body: Record<string, unknown>,
  stored?: DocumentDestination,
) {
  // A name made only of spaces is empty after trimming and is rejected.
  const nombre = asText(body.nombre).trim() || rejectRequest(400, 'Ponele un nombre al destino.')
  // The stored destination is left out, or saving it under its own name would count as a
  // duplicate.
  if (all.some((other) => other !== stored && other.nombre === nombre))
    rejectRequest(409, 'Ya hay un destino con ese nombre.')
  const config = asRecord(body.config)
  // All checks run before anything is assigned, so a rejected edit leaves the stored destination
  // unchanged. The type of a stored destination wins over the one in the body. A password left
  // blank keeps its earlier mark: `clave` empty and `clave_cargada` true give true. The last test
  // is cleared because it was made with the earlier settings.
  const fields = {
    nombre,
    tipo: requireValidConfig(stored?.tipo ?? body.tipo, config),
    config: config as DestinationConfig,
    credenciales: {
      usuario: asText(body.usuario),
      clave_cargada: Boolean(body.clave || stored?.credenciales?.clave_cargada),
      token_cargado: Boolean(body.token || stored?.credenciales?.token_cargado),
    },
    ultimo_test: undefined,
  } as const
  // The object is changed rather than replaced, because automations and past sendings refer to it.
  // `fields` holds neither `id` nor `envio_real`, so an edit keeps both.
  if (stored) Object.assign(stored, fields)
  else all.push({ id: randomUUID(), envio_real: false, ...fields })
}
