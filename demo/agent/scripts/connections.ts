// New connections: the agent opens a request or a form, and never sees what the user types into it.
import { randomUUID } from 'node:crypto'
import { foldForSearch } from '#base/text.ts'
import type { ConnectionRequest } from '#core/api/platformRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { addSecureConnection, connectionRequestsOf, secureConnectionsOf } from '../../areas/connections/records.ts'
import { createInboxHook } from '../../areas/inboxHooks.ts'
import { platformsOf } from '../../areas/platforms.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const OWN_SERVER = 'Servidor de archivos'
/**
 * This name is also a key: openConnectionRequest finds an earlier request by it, and later
 * messages are searched for its folded form. Another name would no longer find the requests
 * already opened.
 */
const PROCESSOR_SERVER = 'Liquidaciones por SFTP'

/**
 * The whole request goes into the result, so repeating this step later shows the request as it
 * stands by then.
 */
const createConnectionRequestStep = (request: ConnectionRequest) =>
  toolCall('solicitar_worker', { plataforma: request.nombre }, { ...request, panel: true })

/** Returns the existing request if the user asks for the same connection again. */
function openConnectionRequest(
  { demo, session, today }: ScriptContext,
  fields: Omit<ConnectionRequest, 'id' | 'estado'>,
) {
  const requests = connectionRequestsOf(session.organization, demo)
  // The name must be equal, and cancelled requests are passed over, so asking again after a
  // cancellation opens a new one.
  const existing = requests.find(({ nombre, estado }) => nombre === fields.nombre && estado !== 'cancelada')
  // The caller's fields are spread last and so win over the defaults. History starts 90 days
  // before today unless `fields` says otherwise.
  const request = existing ?? {
    id: randomUUID(),
    estado: 'faltan_datos',
    desde_historico: addDays(today, -90),
    programacion: { hora: 6 },
    ...fields,
  }
  // The steps that confirm or continue a request search the list from this same call, so the push
  // only has an effect if that list is the stored one and not a copy.
  if (!existing) requests.push(request)
  return createConnectionRequestStep(request)
}

function* askWhichConnection(): Steps {
  // Each `texto` is worded to match a rule at the end of the file, so sending it back as a message
  // leads to the right steps. Check those patterns before rewording one.
  const opciones = [
    { texto: 'Conectar el Banco Macro', detalle: 'Saldos y movimientos, con tu usuario de consulta.' },
    { texto: 'Traer liquidaciones por SFTP', detalle: 'Los archivos que la tarjeta te deja cada día.' },
    { texto: 'Conectar un servidor de archivos', detalle: 'Una carpeta de tu empresa, solo para leer.' },
    { texto: 'Crear una entrada de mensajes', detalle: 'Para que otro sistema te mande avisos.' },
  ]
  yield say('Puedo conectar un banco, una tarjeta u otro sistema. Tus claves nunca pasan por el chat.')
  yield toolCall('ofrecer_opciones', {}, { pregunta: '¿Qué querés conectar?', opciones }, 300)
}

function* connectPlatform(context: ScriptContext): Steps {
  // Looks for the platform's key or its name as a whole word, so a short name isn't found inside a
  // longer word. The name is folded first because `words` is compared without accents or capitals.
  // If several fit, the first in the list wins.
  const named = platformsOf(context.session.organization, context.demo).find(({ platform, nombre }) =>
    [platform, nombre].some((name) => new RegExp(`\\b${foldForSearch(name)}\\b`).test(context.words)),
  )
  // The `yield*` hands over to the question and its options, and the return then ends this answer
  // without opening a request.
  if (!named) return yield* askWhichConnection()
  const { platform: plataforma, nombre, kind: tipo, produces: entidades, credentials: campos } = named
  // Stops before a request is created for a platform that is already connected.
  if (named.conectada) return yield say(`Ya tenés conectado **${nombre}**.`)
  // A platform that works by mail needs permission to read the mailbox, while the others need
  // login details. The flag goes into the request and also picks the text of what is missing.
  const correo = named.connection === 'correo'
  const faltantes = [correo ? 'El permiso para leer tu casilla' : 'Tus datos de ingreso']
  yield openConnectionRequest(context, {
    nombre,
    plataforma,
    tipo,
    entidades,
    campos,
    correo,
    acceso: 'portal',
    faltantes,
  })
  yield say(
    `Abrí el pedido para conectar **${nombre}**. Yo no veo lo que cargues en el formulario. Como es una demostración, poné cualquier dato y no tu clave real.`,
  )
}

function* connectSettlementFiles(context: ScriptContext): Steps {
  const faltantes = ['La dirección del servidor, el usuario y la clave']
  const reads = { tipo: 'acquirer', entidades: ['liquidaciones'] }
  yield openConnectionRequest(context, { nombre: PROCESSOR_SERVER, ...reads, acceso: 'ftp', faltantes })
  yield say(
    'Abrí el pedido. Pedile a la empresa de la tarjeta los datos de su servidor y la huella, que es el código que lo identifica.',
  )
}

/**
 * Uses the secure form and not a connection request, so nothing is added to the request list. The
 * closing text dictates the sentence that starts confirmSavedConnection; the two must stay in
 * step.
 */
function* connectFileServer({ demo, session }: ScriptContext): Steps {
  const { id, nombre, estado } = addSecureConnection(demo, session.organization, OWN_SERVER)
  yield toolCall(
    'conexion_segura',
    { que_hago: 'Preparé el formulario seguro' },
    { card: 'conexion_segura', id, nombre, estado },
  )
  yield say('Completá el formulario y, cuando esté guardado, escribime “Ya guardé la conexión”.')
}

function* confirmSavedConnection({ demo, session, words }: ScriptContext): Steps {
  // The latest request whose folded name occurs in the message. "Ya guardé la conexión" names
  // none, so the newest secure form is used in that case.
  const request = connectionRequestsOf(session.organization, demo).findLast(({ nombre }) =>
    words.includes(foldForSearch(nombre)),
  )
  const form = secureConnectionsOf(session.organization, demo).at(-1)
  if (request) yield createConnectionRequestStep(request)
  // A named request decides alone, even if a secure form has been saved. Without one the form's
  // state counts, and with neither the result is undefined, which leads to the reply that nothing
  // is saved yet.
  const isSaved = request ? request.conexion_cargada : form?.estado === 'guardada'
  yield say(
    isSaved
      ? `Listo: el acceso a **${(request ?? form)?.nombre}** quedó guardado. La demostración no se conecta con nadie, así que no van a llegar datos nuevos.`
      : 'Todavía no veo ese acceso guardado. Pedime la conexión de nuevo y completá el formulario.',
  )
}

/**
 * Shows an earlier request again and changes nothing in it. The sentence about access depends on
 * whether its login has been loaded.
 */
function* continueConnectionRequest({ demo, session, words }: ScriptContext): Steps {
  const request = connectionRequestsOf(session.organization, demo).findLast(({ nombre }) =>
    words.includes(foldForSearch(nombre)),
  )
  if (!request) return yield say('No encuentro ese pedido. Los que hiciste están en Configuración, en Pedidos.')
  yield createConnectionRequestStep(request)
  const access = request.conexion_cargada
    ? 'Tu acceso ya está guardado.'
    : 'Cargá tu usuario y tu clave en el formulario.'
  yield say(`Así está el pedido. ${access} Los otros datos no los puedo anotar en la demostración.`)
}

function* createInboxEntry({ demo, session }: ScriptContext): Steps {
  // The hook is created while this object is built, before the step is yielded, because the card
  // needs its id.
  const entry = {
    card: 'entrada_personal',
    id: createInboxHook(demo, session.user),
    nombre: 'Mensajes de otro sistema',
  }
  yield toolCall('crear_entrada', { que_hago: 'Creé la entrada de mensajes' }, entry)
  yield say('Pasale las instrucciones a quien administra el otro sistema. Ahí están la dirección y la clave.')
}

/**
 * The `as const` keeps the permission as a literal type; otherwise it would widen to string when
 * spread into the rules.
 */
const connecting = { needs: 'conexiones' } as const

/**
 * Several messages fit more than one rule. "Conectar un servidor de archivos" also matches the
 * general first rule, which has no priority of its own. "Liquidaciones por SFTP" matches both the
 * second and the third, which share priority 11, so the narrower one stands first.
 */
export default [
  {
    ...connecting,
    when: /\bconecta(r|me)?\b|\bconnect\b|(sumar|agregar|nueva) (una )?conexion/,
    example: 'Quiero sumar una conexión',
    steps: connectPlatform,
  },
  {
    ...connecting,
    priority: 11,
    when: /liquidaciones por sftp/,
    example: 'Quiero recibir las liquidaciones por SFTP',
    steps: connectSettlementFiles,
  },
  {
    ...connecting,
    priority: 11,
    when: /servidor de archivos|\bsftp\b/,
    example: 'Quiero conectar un servidor de archivos',
    steps: connectFileServer,
  },
  {
    ...connecting,
    priority: 12,
    when: /^(ya guarde|i saved|ja salvei)\b/,
    example: 'Ya guardé la conexión',
    steps: confirmSavedConnection,
  },
  {
    ...connecting,
    when: /^(sigamos con el pedido de|let.s continue the request for|vamos continuar o pedido de) /,
    example: 'Sigamos con el pedido de ICBC',
    steps: continueConnectionRequest,
  },
  {
    priority: 11,
    when: /entrada de mensajes|webhook/,
    example: 'Necesito una entrada de mensajes para otro sistema',
    steps: createInboxEntry,
  },
] satisfies Script[]
