import { defineTexts } from '../translate.ts'

/** The chat's cards for an email and an invoice format that the assistant has prepared. */
export const preparedWorkTexts = defineTexts({
  own: {
    'format.changed': [
      'El formato cambió. Pedinos la vista previa actualizada para revisarlo acá.',
      'The format changed. Ask for an updated preview to review it here.',
      'O formato mudou. Peça uma nova prévia para revisá-lo aqui.',
    ],
    'format.approved': [
      'Formato confirmado. Guardamos quién lo aprobó y ya está listo para las próximas facturas.',
      'Format confirmed. We recorded who approved it, and it is ready for future invoices.',
      'Formato confirmado. Registramos quem o aprovou, e ele já está pronto para as próximas notas fiscais.',
    ],
    'format.checking': ['Comprobando tus permisos…', 'Checking your permissions…', 'Verificando suas permissões…'],
    'format.offered': [
      'Si te gusta cómo quedó, aceptalo acá. Guardamos quién lo aprueba.',
      'If you like the preview, accept it here. We record who approves it.',
      'Se gostou do resultado, aceite aqui. Registramos quem aprova.',
    ],
    'format.not_allowed': [
      'Necesitás permiso para editar datos y diseños para aceptar este formato.',
      'You need permission to edit data and designs to accept this format.',
      'Você precisa de permissão para editar dados e designs para aceitar este formato.',
    ],
    'format.gone': [
      'Este formato ya no está disponible. Pedinos una nueva vista previa.',
      'This format is no longer available. Ask for a new preview.',
      'Este formato não está mais disponível. Peça uma nova prévia.',
    ],
    'format.use': ['Usar este formato', 'Use this format', 'Usar este formato'],
    'format.failed': ['No pudimos confirmar el formato.', 'We could not confirm the format.', 'Não foi possível confirmar o formato.'],
    'draft.to': ['Para: {addresses}', 'To: {addresses}', 'Para: {addresses}'],
    'draft.cc': ['Copias: {addresses}', 'Cc: {addresses}', 'Cópias: {addresses}'],
    'draft.no_subject': ['Sin asunto', 'No subject', 'Sem assunto'],
    'draft.open': ['Abrir correo', 'Open email', 'Abrir e-mail'],
    'draft.send': ['Enviar correo', 'Send email', 'Enviar e-mail'],
    'draft.sending': ['Enviando…', 'Sending…', 'Enviando…'],
    'draft.failed': ['No pudimos enviar el correo.', 'Could not send the email.', 'Não foi possível enviar o e-mail.'],
    'draft.state_sending': ['En proceso', 'In progress', 'Em andamento'],
    'draft.state_sent': ['Enviado', 'Sent', 'Enviado'],
    'draft.state_provider_draft': ['Guardado en tu correo', 'Saved in your email', 'Salvo no seu e-mail'],
    'draft.state_review': ['Necesita revisión', 'Needs review', 'Precisa de revisão'],
  },
})
