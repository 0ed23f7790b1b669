/*
 * Holds the wording for sharing a section through a public link: the button, the dialog, the list
 * of active links, and what to say when creating or copying goes wrong. The texts promise a
 * read-only snapshot that does not update itself and a link that is shown once, so they must
 * change together with that behavior. Strings run Spanish, English, Portuguese, in both the keys
 * and own groups.
 */
import { defineTexts } from '../translate.ts'

/**
 * share.maybe_made quotes the label of share.revoke in each language, for example “Stop sharing”
 * in English, so a new label there must be copied into this text too. It covers an unclear result:
 * the link may exist but can no longer be copied, hence the advice to revoke it and create
 * another. share.expires has no placeholder and ends where the date follows, while {link} in
 * share.copy_by_hand puts the link in the sentence.
 */
export const shareTexts = defineTexts({
  keys: {
    'share.button': ['Compartir', 'Share', 'Compartilhar'],
    'share.hint': ['Compartir esta sección con un enlace de solo lectura', 'Share this board through a read-only link', 'Compartilhar esta seção com um link somente de leitura'],
    'share.title': ['Compartir esta sección', 'Share this board', 'Compartilhar esta seção'],
    'share.desc': [
      'Creamos una foto pública de solo lectura con los filtros actuales. Quien tenga el enlace la ve sin cuenta; no se actualiza sola.',
      'We make a public, read-only snapshot with the current filters. Anyone with the link sees it without an account; it does not update automatically.',
      'Criamos uma cópia pública, somente para leitura, com os filtros atuais. Quem tiver o link pode vê-la sem ter conta; ela não se atualiza sozinha.',
    ],
    'share.create': ['Crear enlace', 'Create link', 'Criar link'],
    'share.creating': ['Creando…', 'Creating…', 'Criando…'],
    'share.copy': ['Copiar', 'Copy', 'Copiar'],
    'share.copied': ['Copiado', 'Copied', 'Copiado'],
    'share.new_note': ['Copialo ahora: por seguridad no lo volvemos a mostrar.', 'Copy it now: for security we will not show it again.', 'Copie agora: por segurança, não vamos mostrá-lo de novo.'],
    'share.active': ['Enlaces vigentes', 'Active links', 'Links ativos'],
    'share.none': ['Todavía no compartiste esta sección.', 'You have not shared this board yet.', 'Você ainda não compartilhou esta seção.'],
    'share.expires': ['vence el', 'expires on', 'vence em'],
    'share.revoke': ['Dejar de compartir', 'Stop sharing', 'Parar de compartilhar'],
    'share.all_data': ['Sin filtros', 'No filters', 'Sem filtros'],
  },
  own: {
    'share.maybe_made': [
      'Puede que el enlace ya esté creado. Si aparece uno nuevo en la lista, tocá «Dejar de compartir» y creá otro: el primero ya no se puede copiar.',
      'The link may already exist. If a new one appears in the list, click “Stop sharing” and create another: the first one can no longer be copied.',
      'O link talvez já tenha sido criado. Se aparecer um novo na lista, toque em “Parar de compartilhar” e crie outro: não dá mais para copiar o primeiro.',
    ],
    'share.copy_by_hand': ['No pudimos copiarlo. Copialo a mano: {link}', 'We could not copy it. Copy it by hand: {link}', 'Não foi possível copiar. Copie à mão: {link}'],
  },
})
