// A channel as it is typed, what is wrong with it, and what is sent for it.
import { foldText } from '#base/text.ts'
import { webAddress } from '#core/addresses.ts'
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
import { type ChannelTextKey, kindOf } from '../channelKinds.ts'

export type BoxName = 'nombre' | 'para' | 'puerto' | ChannelText | ChannelSecret
export type ChannelDraft = Pick<Channel, 'tipo' | 'eventos' | 'hora_resumen'> & {
  id?: Channel['id']
  boxes: Partial<Record<BoxName, string>>
  persons: ChannelPerson[]
}
export type Objections = Partial<Record<BoxName, ChannelTextKey>>

const ADDRESSES: ChannelSecret[] = ['webhook', 'url']

function filled(names: readonly BoxName[], values: Record<string, unknown>): Partial<Record<string, string>> {
  return Object.fromEntries(names.flatMap((name) => (values[name] ? [[name, String(values[name])]] : [])))
}

export function draftOf(tipo: ChannelKind, channel?: Channel): ChannelDraft {
  const config = channel?.config ?? {}
  return {
    id: channel?.id,
    tipo,
    boxes: {
      ...filled(CHANNEL_TEXT_FIELDS, config),
      nombre: channel?.nombre ?? kindOf(tipo).name,
      para: config.para?.join(', '),
      puerto: String(config.puerto ?? 587),
    },
    eventos: channel?.eventos ?? ['cobros', 'conexiones', 'resumen'],
    hora_resumen: channel?.hora_resumen ?? 8,
    persons: config.usuarios ?? [],
  }
}

/** Telephone numbers are written with blanks in them: cut there, one number would become several wrong ones. */
function recipients(text: string, kind: ChannelKind) {
  const pieces = text.split(kind === 'whatsapp' ? /[,;]|\s(?=\+)|(?<=\d{10})\s/ : /[\s,;]/)
  return pieces.map((piece) => piece.replace(/\s/g, '')).filter(Boolean)
}

export function bodyOf({ boxes, persons, ...draft }: ChannelDraft): ChannelForm {
  const trimmed = Object.fromEntries(ADDRESSES.map((name) => [name, boxes[name]?.trim()]))
  return {
    ...draft,
    ...filled(CHANNEL_SECRET_FIELDS, { ...boxes, ...trimmed }),
    nombre: boxes.nombre ?? '',
    config: {
      ...filled(CHANNEL_TEXT_FIELDS, boxes),
      para: boxes.para ? recipients(boxes.para, draft.tipo) : undefined,
      puerto: Number(boxes.puerto) || undefined,
      usuarios: persons.filter(({ id, usuario }) => id && usuario),
    },
  }
}

const plainName = (name = '') => foldText(name).trim()

/** Reports and alerts find a channel by its name: with two of one name, figures would reach the wrong people. */
export function objectionsTo({ id, boxes }: ChannelDraft, channels: Channel[]): Objections {
  const objections: Objections = {}
  const name = plainName(boxes.nombre)
  if (!name) objections.nombre = 'ch.name_missing'
  else if (channels.some((other) => other.id !== id && plainName(other.nombre) === name))
    objections.nombre = 'ch.name_taken'
  for (const box of ADDRESSES) if (boxes[box] && !webAddress(boxes[box].trim())) objections[box] = 'ch.bad_address'
  return objections
}
