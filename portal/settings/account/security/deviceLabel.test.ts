/*
 * Checks `deviceLabel` with its default language against user agents that name several browsers or
 * systems, so a wrong order in its tables makes a row fail.
 */
import { expect, test } from 'vitest'
import { deviceLabel } from './deviceLabel.ts'

// The Edge row also contains `Chrome/` and `Safari/`. `curl/8` matches no system, so its label has
// no separator.
test.each([
  ['(Windows NT 10.0) Chrome/130 Safari/537 Edg/130', 'Edge · Windows'],
  ['(Linux; Android 14) Chrome/130 Mobile Safari/537', 'Chrome · Android'],
  ['(iPhone; CPU iPhone OS 18_1 like Mac OS X) Safari/604', 'Safari · iOS'],
  ['(iPad; CPU OS 17_5 like Mac OS X) Safari/604', 'Safari · iOS'],
  ['(Macintosh; Intel Mac OS X 10_15_7) Chrome/130 Safari/537 OPR/115', 'Opera · Mac'],
  ['curl/8', 'Navegador'],
  ['', 'Desconocido'],
])('%s is labeled %s', (agent, label) => expect(deviceLabel(agent)).toBe(label))
