/*
 * Chooses the text of an error notice and the label of its button, both in the given language.
 */
import type { ErrorPart, ErrorReason } from '#conversations/messageTypes.ts'
import type { Language } from '#locale/language.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'

/**
 * The `Record` type demands an entry for each reason. `undefined` means a notice without an action
 * label.
 */
const NOTICE_ACTIONS: Record<ErrorReason, TextKey<typeof chatTexts> | undefined> = {
  sin_respuesta: 'chat.aviso.pedir',
  cortada: 'chat.aviso.intentar',
  conexion: 'chat.aviso.intentar',
  no_llego: 'chat.aviso.reenviar',
  retomando: undefined,
}

export function noticeText({ motivo, message }: ErrorPart, language: Language): string {
  return motivo ? textsIn(language, chatTexts)(`chat.aviso.${motivo}`) : message
}

/**
 * An error without a reason gets the same label as `cortada`.
 */
export function noticeActionLabel({ motivo }: ErrorPart, language: Language): string | undefined {
  const key = motivo ? NOTICE_ACTIONS[motivo] : 'chat.aviso.intentar'
  return key && textsIn(language, chatTexts)(key)
}
