import { IllegalArgumentException } from '#core/errors.ts';
import type { Nengo } from '../../Nengo.ts';

export class RomajiNode {
  left: RomajiNode | null = null;
  mid: RomajiNode | null = null;
  right: RomajiNode | null = null;
  /** The eras whose key ends here, in insertion order. */
  readonly nengos: Nengo[] = [];

  constructor(readonly c: string) {}
}

/** A ternary search tree from transcriptions to eras. It can find the longest key with which a string begins. */
export class RomajiTree {
  private root: RomajiNode | null = null;

  insert(key: string, era: Nengo): void {
    if (!key) throw new IllegalArgumentException('Empty key cannot be inserted.');
    const insertAt = (existing: RomajiNode | null, position: number): RomajiNode => {
      const node = existing ?? new RomajiNode(key[position]);
      if (key[position] < node.c) node.left = insertAt(node.left, position);
      else if (key[position] > node.c) node.right = insertAt(node.right, position);
      else if (position < key.length - 1) node.mid = insertAt(node.mid, position + 1);
      else node.nengos.push(era);
      return node;
    };
    this.root = insertAt(this.root, 0);
  }

  find(key: string | null): Nengo[] {
    return key ? [...(this.path(key).at(key.length - 1)?.nengos ?? [])] : [];
  }

  longestPrefixOf(query: string, offset: number): string | null {
    const last = this.path(query.slice(offset)).findLastIndex((node) => node.nengos.length > 0);
    return last < 0 ? null : query.slice(offset, offset + last + 1);
  }

  /** The nodes of the longest prefix of the string that is in the tree, one per code unit. */
  private path(text: string): RomajiNode[] {
    const path: RomajiNode[] = [];
    let node = this.root;
    while (node && path.length < text.length) {
      const unit = text[path.length];
      if (unit === node.c) path.push(node);
      node = unit < node.c ? node.left : unit > node.c ? node.right : node.mid;
    }
    return path;
  }
}
