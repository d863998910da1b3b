import type { ExternalSystem } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, postFor } from '@/core/server/server'
import { normaliseExternalSystem } from './records'

const path = () => getModuleResourcePath(modules.rct, 'actionTest')

export const getTemplate = () => get<ExternalSystem>(path()).then(normaliseExternalSystem)
/** Lets the server send the request to the external system, and returns the result. */
export const testConnection = (externalSystem: ExternalSystem) => postFor<object>(path(), externalSystem, undefined, { mayGiveUp: true })
