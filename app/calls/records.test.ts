/*
 * Tests the validation of received signals, and the search for the other user in the request that
 * a call brings along. The second table runs both in sequence, as the search relies on the lists
 * that readSignal has cleaned up.
 */
import { expect, it } from 'vitest'
import { otherUser, readSignal } from './records'

const marco = { vrkId: 'M', firstName: 'Marco', surname: 'Pellizzari', imageId: 3 }
/**
 * Lacks a request, so it is invalid until a case adds one.
 */
const call = { type: 'call', videoChatId: 7, moduleCode: 'production' }

it.each([
  ['nothing', undefined],
  ['a text', 'call'],
  ['an unknown kind', { type: 'end', videoChatId: 7 }],
  ['a call about nothing', call],
  ['a call without a record', { ...call, request: {}, videoChatId: null }],
  ['a call of an unknown module', { ...call, request: {}, moduleCode: 'telemetry' }],
  ['a handshake without data', { type: 'phonertc_handshake', data: {} }],
])('reads no signal in %s', (_, value) => expect(readSignal(value)).toBeUndefined())

it.each([
  ['an operator', { operators: [{ user: marco }] }, 'Marco Pellizzari'],
  ['somebody who came to help', { operators: [], assistances: [{ user: marco }] }, 'Marco Pellizzari'],
  ['nobody of another module', { maintenanceAssistances: [{ user: marco }] }, undefined],
  ['a person without a name', { operators: [{ user: { vrkId: 'M', firstName: 5 } }] }, ' '],
  ['nobody in a broken request', { operators: 'M', assistances: [null, {}, { user: 'M' }] }, undefined],
])('finds %s in the request of a call', (_, request, name) => {
  // In the case without a name, 5 and the missing surname both become empty texts, which leaves
  // the space between them.
  const signal = readSignal({ ...call, request })
  const user = signal?.type === 'call' && otherUser({ ...signal, isCalling: false, userId: 'M' as never })
  expect(user ? `${user.firstName} ${user.surname}` : undefined).toBe(name)
})
