import type { Priority, RequestStatus, SolutionStatus } from './records'
import { shallowRef } from 'vue'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getWrapped, reported } from '@/core/server/server'

/** A list of codes that the server decides on. It is asked for when it is first needed, and again after a failure. */
function enumeration<Code extends string>(resource: string) {
  const codes = shallowRef<Code[]>([])
  let isAsked = false

  async function ask() {
    isAsked = true
    try {
      const { list } = await getWrapped<{ list: { code: Code }[] }>(getModuleResourcePath(modules.maintenance, resource), { list: [] })
      // A list that stays empty must not have the screen drawn, which would ask again.
      if (list.length) codes.value = list.map(({ code }) => code)
    } catch (error) {
      reported(error)
    } finally {
      isAsked = false
    }
  }

  return () => {
    if (!codes.value.length && !isAsked) void ask()
    return codes.value
  }
}

/** For the requests of all three modules. */
export const getRequestStatus = enumeration<RequestStatus>('requestStatus')
export const getRequestSolutionStatus = enumeration<SolutionStatus>('requestSolutionStatus')
export const getRequestPriority = enumeration<Priority>('requestPriorities')
