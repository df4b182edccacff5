import { type ConnectionStatus, Network } from '@capacitor/network'

/**
 * Calls `changed` with the kind of network, now and whenever it changes; "none" without one. A network without internet
 * counts, since a firm's backend may stand in its own house.
 */
export async function followNetwork(changed: (type: string) => void) {
  const follow = ({ connectionType }: ConnectionStatus) => changed(connectionType)
  readNetwork = async () => follow(await Network.getStatus())
  await Network.addListener('networkStatusChange', follow)
  await readNetwork()
}

/**
 * Reads the kind of network anew. Needed because a phone that changes networks may report the end of the old one last.
 */
export let readNetwork = async () => {}
