import type { CredentialField, SecureConnection } from '#core/api/platformRecords.ts'

const USER: CredentialField = { key: 'usuario', label: 'Usuario', required: true, secret: false }
const PASSWORD: CredentialField = { key: 'clave', label: 'Clave', required: true }
const TOKEN: CredentialField = { key: 'token', label: 'El Token', required: true, desafio: true }
export const CERTIFICATE: CredentialField = { key: 'certificado', label: 'Certificado', archivo: '.crt,.pem' }

export const FILE_SERVER: SecureConnection = {
  id: 's1',
  nombre: 'Depósito',
  tipo: 'sftp',
  estado: 'pendiente',
  tiene_clave: true,
  valores: { usuario: 'cruzdelsur' },
  campos: [USER, PASSWORD, { key: 'huella', label: 'Huella', secret: false }],
}

export const BANK_REQUEST = {
  id: 'r1',
  nombre: 'Banco Macro',
  plataforma: 'Macro',
  tipo: 'bank',
  estado: 'faltan_datos',
  entidades: ['movimientos', 'saldos'],
  desde_historico: '2026-03-01',
  faltantes: ['Tus datos de ingreso'],
  campos: [USER, PASSWORD, TOKEN, CERTIFICATE],
  // The form shows neither a login code nor a server, so it must not send them.
  datos: { usuario: 'cruzdelsur', token: '123456', servidor: 'ajeno.example' },
}
