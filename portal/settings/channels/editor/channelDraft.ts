// A channel's form values, their validation, and the request that saves them.
import { foldForSearch } from '#base/text.ts'
import {
  CHANNEL_SECRET_FIELDS,
  CHANNEL_TEXT_FIELDS,
  type Channel,
  type ChannelForm,
  type ChannelKind,
  type ChannelPerson,
  type ChannelSecret,
  type ChannelText,
} from '#core/api/channelRecords.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { type ChannelTextKey, getChannelKindInfo } from '../channelKinds.ts'

export type InputName = 'nombre' | 'para' | 'puerto' | ChannelText | ChannelSecret
/**
 * Each input holds text, even the port and the recipients. They become a number and a list in
 * `toChannelRequest`, so half-typed values can stay in the form.
 */
export type ChannelDraft = Pick<Channel, 'tipo' | 'eventos' | 'hora_resumen'> &
  Partial<Record<InputName, string>> & { id?: Channel['id']; persons: ChannelPerson[] }
export type ValidationErrors = Partial<Record<InputName, ChannelTextKey>>

const URL_FIELDS: ChannelSecret[] = ['webhook', 'url']

function pickFilledFields(
  names: readonly InputName[],
  values: Record<string, unknown>,
): Partial<Record<string, string>> {
  // Leaves out a name whose value is empty, missing or 0, instead of sending it empty. This is how
  // an untouched secret stays out of a request.
  return Object.fromEntries(names.flatMap((name) => (values[name] ? [[name, String(values[name])]] : [])))
}

/**
 * Secrets are not copied into the draft, so their boxes start empty even for a channel that has
 * them. The defaults use `??`, which keeps a stored hour of 0 and an empty list of events.
 */
export function toChannelDraft(tipo: ChannelKind, channel?: Channel): ChannelDraft {
  const config = channel?.config ?? {}
  return {
    id: channel?.id,
    tipo,
    ...pickFilledFields(CHANNEL_TEXT_FIELDS, config),
    nombre: channel?.nombre ?? getChannelKindInfo(tipo).name,
    para: config.para?.join(', '),
    puerto: String(config.puerto ?? 587),
    eventos: channel?.eventos ?? ['cobros', 'conexiones', 'resumen'],
    hora_resumen: channel?.hora_resumen ?? 8,
    persons: config.usuarios ?? [],
  }
}

/**
 * Splits the typed recipients. A phone number may contain spaces, so a space ends it only before a "+" or after ten
 * digits.
 */
function parseRecipients(text: string, kind: ChannelKind) {
  // In "+54 9 11 5555 0100" no space follows ten digits in a row, so the number stays whole. In
  // "5491155550100 5491155550101" the space does, and there are two. For other kinds any space
  // separates.
  const pieces = text.split(kind === 'whatsapp' ? /[,;]|\s(?=\+)|(?<=\d{10})\s/ : /[\s,;]/)
  // Removes the spaces inside a number and the empty pieces that ", " or a space at the end leave
  // behind.
  return pieces.map((piece) => piece.replace(/\s/g, '')).filter(Boolean)
}

export function toChannelRequest(draft: ChannelDraft): ChannelForm {
  const { id, tipo, nombre = '', eventos, hora_resumen, para, puerto, persons } = draft
  // Addresses are often pasted with spaces around them. Validation trims them too, so what is
  // checked is what is sent. Other secrets go out as typed.
  const trimmed = Object.fromEntries(URL_FIELDS.map((name) => [name, draft[name]?.trim()]))
  // A port that is empty, 0 or not a number becomes `undefined`, and so does an empty list of
  // recipients. Persons need both an id and a user.
  return {
    id,
    tipo,
    eventos,
    hora_resumen,
    nombre,
    ...pickFilledFields(CHANNEL_SECRET_FIELDS, { ...draft, ...trimmed }),
    config: {
      ...pickFilledFields(CHANNEL_TEXT_FIELDS, draft),
      para: para ? parseRecipients(para, tipo) : undefined,
      puerto: Number(puerto) || undefined,
      usuarios: persons.filter(({ id, usuario }) => id && usuario),
    },
  }
}

/**
 * Makes names that differ only in case or outer spaces count as equal, as in " ventas " and
 * "Ventas".
 */
const normalizeName = (name = '') => foldForSearch(name).trim()

/**
 * Returns the invalid fields. A new name must be unique: reports find a channel by its name and could reach the wrong
 * people.
 */
export function validateChannel(draft: ChannelDraft, channels: Channel[]): ValidationErrors {
  const errors: ValidationErrors = {}
  const name = normalizeName(draft.nombre)
  const namesakes = channels.filter(({ nombre }) => normalizeName(nombre) === name)
  // A channel that already shares its name may keep it, so its other fields can still be saved.
  // With channels 7 and 8 both called "Ventas", a draft with id 7 passes and one without an id
  // fails.
  if (!name) errors.nombre = 'ch.name_missing'
  else if (namesakes.length > 0 && namesakes.every(({ id }) => id !== draft.id)) errors.nombre = 'ch.name_taken'
  // An empty address is no error here, since a stored one may exist.
  for (const field of URL_FIELDS) if (draft[field] && !safeWebUrl(draft[field].trim())) errors[field] = 'ch.bad_address'
  return errors
}
