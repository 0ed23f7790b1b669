import { expect, test } from 'vitest'
import { validateTaxId, validateTaxIdEntry } from './validateTaxId.ts'

test.each([
  ['', '20-12345678-6', 'CUIT', '20123456786'],
  ['MX', 'gode-561231-gr8', 'RFC persona física', 'GODE561231GR8'],
  ['MX', 'MAB9307148T4', 'RFC persona moral', 'MAB9307148T4'],
  ['MX', 'OOÑ730131A9A', 'RFC persona moral', 'OOÑ730131A9A'],
  ['MX', 'XAXX010101000', 'RFC persona física', 'XAXX010101000'],
  ['MX', '002 010 07777777777-1', 'CLABE', '002010077777777771'],
  ['CO', '800.197.268 - 4', 'NIT', '800197268-4'],
  ['CO', '8001972684', 'NIT', '800197268-4'],
  ['CO', '514371170-1', 'NIT', '514371170-1'],
  ['BR', '529.982.247-25', 'CPF', '52998224725'],
  ['BR', '11.222.333/0001-81', 'CNPJ', '11222333000181'],
  ['BR', '12.abc.345/01de-35', 'CNPJ alfanumérico', '12ABC34501DE35'],
  ['CL', '01.000.005-k', 'RUT', '1000005-K'],
  ['UY', '21 100342 0017', 'RUT', '211003420017'],
  ['PE', '20131312955', 'RUC', '20131312955'],
  ['PE', '17036834480', 'RUC', '17036834480'],
  ['US', '123456789', 'EIN', '12-3456789'],
  ['MX', ' ar : 20123456786', 'CUIT', '20123456786'],
  ['CL', 'py:80.012-3', 'Identificador fiscal', '800123'],
])('in "%s", %s is a valid %s', (country, entry, tipo, normalizado) => {
  expect(validateTaxIdEntry(country, entry)).toEqual({ valido: true, tipo, normalizado })
})

test.each([
  ['AR', '20-12345678-5', 'verificador'],
  ['AR', '20-00000001-0', 'verificador'],
  ['AR', '21-12345678-6', 'debe empezar'],
  ['AR', '2012345678', '11 dígitos'],
  ['MX', 'GODE561231GR7', 'verificador del RFC'],
  ['MX', 'GODE560230GR8', 'La fecha'],
  ['MX', 'GODE561331GR8', 'La fecha'],
  ['MX', '002010077777777772', 'verificador de la CLABE'],
  ['MX', 'A002010077777777771', 'El RFC tiene'],
  ['CO', '800197268-5', 'no coincide'],
  ['CO', '12345-6', 'de 6 a 15'],
  ['BR', '111.111.111-11', 'repetido'],
  ['BR', '529.982.247-26', 'del CPF no coinciden'],
  ['BR', '12ABC34501DE36', 'del CNPJ no coinciden'],
  ['BR', '00000000000000', 'repetido'],
  ['CL', '12.345.678-K', 'verificador del RUT'],
  ['UY', '221003420017', 'entre 01 y 21'],
  ['UY', '210000000017', 'correlativo'],
  ['UY', '211003420117', 'posiciones 9 y 10'],
  ['UY', '211003420018', 'verificador'],
  ['PE', '20131312956', 'verificador'],
  ['US', '001234567', 'empieza con 00'],
  ['US', 'CL: ', 'Falta el número'],
  ['PY', '12-3', 'entre 4 y 20'],
])('in %s, %s fails with "%s"', (country, entry, reason) => {
  expect(validateTaxIdEntry(country, entry)).toMatchObject({ valido: false, motivo: expect.stringContaining(reason) })
})

test('a country without a rule has its own message', () => {
  expect(validateTaxId('bo', '1234567').motivo).toBe('Todavía no validamos identificadores de ese país.')
})
