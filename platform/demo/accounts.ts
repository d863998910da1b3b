/*
 * Lists login addresses, each with a short description of the work that the account is meant to
 * show. The addresses are worked out by emailOf from name and group, so both have to be written as
 * they are in the demonstration's organisation for an entry to lead to an existing user.
 */
import { emailOf } from './organisation.ts'

/**
 * The role is only a text shown beside the address and grants nothing. Entries that leave out the
 * group get the default one.
 */
const account = (role: string, name: string, group = 'Meccanica Valdorsa') => ({ email: emailOf({ name, group }), role })

/** Accounts to try the program with, one for each kind of work. */
export const accounts = [
  account('system administrator', 'Laura Benassi'),
  account('system administrator, in Italian', 'Giorgio Tamburini'),
  account('production manager and supervisor', 'Chiara Montesi'),
  account('production operator', 'Marco Pellizzari'),
  account('production operator who also asks for repairs', 'Nicola Vianello'),
  account('maintenance manager', 'Valentina Orsatti'),
  account('maintenance assistant', 'Katarzyna Nowicka'),
  account('maintenance operator', 'Michela Toffanin'),
  account('warehouse manager', 'Alessia Marangon'),
  account('manager of automation rules, reader of telemetry', 'Omar Haddad'),
  account('reader of documents and telemetry', 'Hans Oberleitner'),
  account('administrator of a customer', 'Anna Rovaris', 'Caseificio Pian di Rovo'),
  account('administrator of the Dalvorne edition', 'Helen Marwick', 'Dalvorne'),
  account('administrator who has yet to accept the contract', 'Vittorio Nardelli', 'Fonderie Arcoverde'),
  account('super administrator', 'Irene Castaldi', 'Vorkanta'),
  account('sales agent', 'Tommaso Reggiani', 'Vorkanta'),
]
