import { useLayoutEffect, useRef, useState } from 'preact/hooks';

const MAX_SHOWN = 2;

/** The tags that fit whole into the room that the title leaves, followed by the number of the others. */
export function RowTags({ tags }: { tags: string[] }) {
  const box = useRef<HTMLSpanElement>(null);
  const [fittingCount, setFittingCount] = useState(MAX_SHOWN);
  useLayoutEffect(() => {
    const element = box.current as HTMLElement;
    const observer = new ResizeObserver(() => setFittingCount(countFitting(element, tags.length)));
    observer.observe(element);
    return () => observer.disconnect();
  }, [tags]);
  return (
    <span ref={box} class="row-tags">
      {tags.slice(0, MAX_SHOWN).map((tag, index) => (
        <span key={tag} class={index < fittingCount ? 'tag' : 'tag is-hidden'}>
          {tag}
        </span>
      ))}
      {tags.length > fittingCount && <span class="row-note">+{tags.length - fittingCount}</span>}
    </span>
  );
}

function countFitting(box: HTMLElement, tagCount: number): number {
  const style = getComputedStyle(box);
  // The box's minimum width is the room for the number.
  const [gap, numberWidth] = [style.columnGap, style.minWidth].map(Number.parseFloat);
  let used = 0;
  return [...box.querySelectorAll<HTMLElement>('.tag')].filter((tag, index) => {
    used += tag.offsetWidth + gap;
    return used + (index + 1 < tagCount ? numberWidth : -gap) <= box.clientWidth;
  }).length;
}
