/*
 * Checks whom a card's video call goes to and which request is passed along with it.
 */
import type { PlannedActivity } from '../records'
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { startVideoCall } from '@/calls/PhoneRtcService'
import { userTypes } from '@/core/constants'
import { useActivityCard } from './useActivityCard'

vi.mock('@/calls/PhoneRtcService', () => ({ mayCall: () => true, startVideoCall: vi.fn() }))
// With false, the repeat action is filtered out; the call doesn't depend on it.
vi.mock('../mntUtils', () => ({ canUserScheduleActivity: () => false }))

it('offers to call assistants, not the planner, and sends all participants, so that the caller is shown by name', async () => {
  // The planner is listed among the operators and the helper among the assistants, which is the
  // difference the card goes by.
  const [planner, helper] = ['planner', 'helper'].map(vrkId => ({ user: { vrkId } }))
  const request = { currentStatus: 'ACCEPTED', loggedUserInvolvement: true, operators: [planner], maintenanceAssistances: [helper] }
  const activity = shallowRef({ id: 1, request } as unknown as PlannedActivity)
  const { actions } = useActivityCard(activity, [{ code: userTypes.MNT_MANAGER } as never], { change: vi.fn(), repeat: vi.fn() })
  await actions.value.find(({ label }) => label === 'video_call')!.run!()
  // The planner is no candidate for the call, yet the request handed over still contains him among
  // its operators.
  expect(startVideoCall).toHaveBeenCalledWith({ userId: 'helper', request, moduleCode: 'maintenance' })
})
